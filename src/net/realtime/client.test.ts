import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Ended, Life } from '../../runtime/life.ts';
import { Signal } from '../../runtime/signal.ts';
import { VeltraneClient, type VeltraneClientSettings } from './client.ts';
import { decode, encode } from './frames.ts';
import { plainLog } from './log.ts';
import { Outbox } from './outbox.ts';
import { Transport } from './transport.ts';

/** The server's end of a connection, in texts. */
class Wire extends Transport {
  readonly heard: string[] = [];
  send(bytes: Uint8Array): void {
    for (const { payload } of decode(bytes)) this.heard.push(new TextDecoder().decode(payload));
    if (this.heard.length === 1) setTimeout(() => this.say('CONNECTED\r\nversion:1.2\r\nheart-beat:10000,10000\r\n\r\n\0'));
  }
  say(text: string, type = 1): void {
    this.received.emit(encode([{ type, payload: new TextEncoder().encode(text) }]));
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', async () => Response.json({ token: 'prolonged' }));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

async function connected(settings: Partial<VeltraneClientSettings> = {}) {
  const life = new Life();
  const [wires, events]: [Wire[], string[]] = [[], []];
  const network = { isOnline: true, isThere: true, changed: new Signal() };
  const outbox = new Outbox(life);
  const client = new VeltraneClient(
    life,
    {
      network,
      tries: [async (_, { token }) => (events.push(token), wires[wires.push(new Wire()) - 1]!)],
      heartbeat: { send: 10_000, receive: 10_000 },
      heartbeatTolerance: 0.75,
      heartbeatCheckInterval: 100,
      heartbeatLossToleranceCount: 0,
      log: plainLog,
      compressFrom: Infinity,
      pauseGraceMs: 0,
      reconnectStrategy: (_, attempt) => (attempt === 0 ? 0 : undefined),
      observer: {
        reconnect: (reason) => events.push(reason),
        reconnectFailed: (_, error) => events.push(String(error)),
        errorOccurred() {},
      },
      ...settings,
    },
    outbox,
  );
  for (const name of ['heartbeatLost', 'paused', 'reconnected', 'gracefullyDisconnected', 'errorOccurred'] as const)
    client[name].add(() => void events.push(name));
  void client.connect({ address: 'https://bay.example/rt', token: 'first', destination: '/player', authPath: '/auth' });
  await pass(1);
  const change = (to: Partial<typeof network>) => Object.assign(network, to).changed.emit();
  return { life, client, outbox, wire: wires[0]!, events, change };
}
type Connected = Awaited<ReturnType<typeof connected>>;

test('a whole conversation, letter by letter', async () => {
  const { life, client, outbox, wire } = await connected();
  const received: unknown[] = [];
  client.received.add(({ headers, body }) => void received.push(headers['Message-Entity-Type'], body));
  const sent = outbox.send(life, { headers: { 'Message-Entity-Type': 'chat' }, body: '"Grüße"' });
  await pass(0);
  const [, receipt] = /receipt:(.+)/.exec(wire.heard.at(-1)!)!;
  wire.say(`RECEIPT\nreceipt-id:${receipt}\n\n\0`);
  wire.say('MESSAGE\nsubscription:0\nmessage-id:m1\ndestination:/player\nMessage-Entity-Type:xhunt.stepsReceived\n\n{"steps":2}\0');
  await sent;
  await pass(10_000);
  life.end();
  await pass(0);

  expect(received).toEqual(['xhunt.stepsReceived', '{"steps":2}']);
  expect(wire.heard).toEqual([
    'CONNECT\naccept-version:1.2\nhost:bay.example\nheart-beat:10000,10000\n\n\0',
    'SUBSCRIBE\nid:0\ndestination:/player\nack:auto\n\n\0',
    `SEND\ndestination:/player\ncontent-length:9\nMessage-Entity-Type:chat\nreceipt:${receipt}\n\n"Grüße"\0`,
    '\n',
    'DISCONNECT\nreceipt:disconnect\n\n\0',
  ]);
});

test('a tab in the background, whose timers sleep, still gives signs of life', async () => {
  const { wire } = await connected();
  for (let beat = 0; beat < 3; beat++) {
    vi.setSystemTime(Date.now() + 10_000);
    wire.say('\n');
    await pass(0);
  }
  expect(wire.heard.slice(2)).toEqual(['\n', '\n', '\n']);
});

const again = ['prolonged', 'reconnected'];
test.each<{ why: string; settings?: Partial<VeltraneClientSettings>; happens: (link: Connected) => unknown; follows: string[] }>([
  { why: 'a goodbye', happens: ({ wire }) => wire.say('', 0), follows: ['gracefullyDisconnected'] },
  { why: 'an error frame', happens: ({ wire }) => wire.say('ERROR\nmessage:no\n\n\0'), follows: ['errorOccurred'] },
  { why: 'a broken transport', happens: ({ wire }) => wire.stopped.emit(new Error('cut')), follows: ['TRANSPORT_STOPPED', ...again] },
  { why: 'silence', happens: () => pass(17_500), follows: ['heartbeatLost', 'HEARTBEAT_LOST', ...again] },
  { why: 'silence between two checks', settings: { heartbeatCheckInterval: 10_000 }, happens: () => pass(17_500), follows: [] },
  {
    why: 'a listener that fails',
    happens({ client, wire }) {
      client.received.add(() => JSON.parse('{'));
      wire.say('MESSAGE\nsubscription:0\nmessage-id:m1\ndestination:/player\n\n\0');
    },
    follows: [],
  },
  { why: 'silence that is borne', settings: { heartbeatLossToleranceCount: 3 }, happens: () => pass(35_000), follows: ['heartbeatLost'] },
  {
    why: 'a pause',
    happens: ({ change }) =>
      pass(0)
        .then(() => change({ isThere: false }))
        .then(() => pass(500))
        .then(() => change({ isThere: true })),
    follows: ['paused', ...again],
  },
  {
    why: 'a pause within the grace',
    settings: { pauseGraceMs: 1000 },
    happens: ({ change }) =>
      pass(0)
        .then(() => change({ isThere: false }))
        .then(() => pass(500))
        .then(() => change({ isThere: true })),
    follows: [],
  },
  {
    why: 'a network that stays away',
    settings: { noInternetCheckDelays: [1000, 2000] },
    happens: ({ change }) => (change({ isOnline: false, isThere: false }), pass(3000)),
    follows: ['NETWORK_LOST', 'NoNetwork: No network connection available'],
  },
])('what follows $why', async ({ settings, happens, follows }) => {
  const link = await connected(settings);
  await happens(link);
  await pass(2000);
  expect(link.events).toEqual(['first', ...follows]);
  link.life.end();
});

test('a message whose sender has gone is not repeated', async () => {
  const { life, outbox, wire } = await connected();
  const sender = life.child();
  const sent = outbox.send(sender, { headers: {}, body: 'once' });
  sender.end();
  await expect(sent).rejects.toBeInstanceOf(Ended);
  await pass(5000);
  expect(wire.heard.filter((frame) => frame.includes('once'))).toHaveLength(1);
  life.end();
});

test('what the server confirms one after the other is not sent again meanwhile', async () => {
  const [life, receipts, sent] = [new Life(), new Signal<string>(), [] as string[]];
  const outbox = new Outbox(life);
  outbox.attach(life, { isConnected: true, messageDelivered: receipts, send: (_: unknown, id: string) => sent.push(id) } as never);
  const all = ['a', 'b', 'c', 'd'].map((body) => outbox.send(life, { headers: {}, body }));
  for (const i of all.keys()) {
    await pass(900);
    receipts.emit(sent[i]!);
  }
  await Promise.all(all);
  expect(sent).toHaveLength(4);
  life.end();
});

test('messages wait for the server to which the player moves, but not for ever', async () => {
  const { life, outbox, wire } = await connected();
  outbox.hold(5000);
  life.start(() => outbox.send(life, { headers: {}, body: 'held' }));
  const isSent = () => wire.heard.some((frame) => frame.includes('held'));
  const early = await pass(4900).then(isSent);
  const late = await pass(1200).then(isSent);
  expect([early, late]).toEqual([false, true]);
  life.end();
});

test('receipts of single messages may come out of order, which is told', async () => {
  const life = new Life();
  const errors: string[] = [];
  const outbox = new Outbox(life, { deliveryStrategyType: 'INDIVIDUAL', deliveryError: (kind) => errors.push(kind) });
  const receipts = new Signal<string>();
  const asked: string[] = [];
  outbox.attach(life, { isConnected: true, messageDelivered: receipts, send: (_: unknown, id: string) => asked.push(id) } as never);
  const sent = ['a', 'b', 'c'].map((body) => outbox.send(life, { headers: {}, body }));
  receipts.emit(asked[0]!);
  await sent[0];
  expect(errors).toEqual([]);
  receipts.emit(asked[2]!);
  await Promise.all(sent);
  expect(errors).toEqual(['WRONG_ORDER']);
  life.end();
});
