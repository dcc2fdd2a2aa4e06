/*
 * Tests that messages between the real messaging client and the server arrive once and in order,
 * whatever happens to the connection. Most tests log a player in over HTTP, connect a client,
 * disturb it through `control` or its `network` object, and compare what both sides have heard.
 * They share one server, so a test that changes it must change it back. The sleep test instead
 * drives a `Realtime` of its own with fake timers.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { MessagingClient } from '../../src/net/messaging-client.ts';
import { hours } from '../../src/runtime/durations.ts';
import { Life } from '../../src/runtime/life.ts';
import { Signal } from '../../src/runtime/signal.ts';
import { Realtime } from './realtime.ts';
import { testServer } from './testkit.ts';

// The client must use this very class, since later tests spy on its prototype.
vi.stubGlobal('WebSocket', WebSocket);
const { server, control } = await testServer();

/**
 * The HTTP status is not looked at, so a refusal shows only in the body.
 */
const ask = async (path: string, fields: object) =>
  (await fetch(`${server.address}/server/${path}`, { method: 'POST', body: JSON.stringify(fields) })).json();

/**
 * Registers first, then logs in with the same footprint; only the second answer is used. A
 * footprint given twice leads to the same player with another session.
 */
async function logIn(footprint: string = crypto.randomUUID()): Promise<{ user_id: string; session_id: string }> {
  await ask('main_server_path/login', { cmd: 'SA_REGISTER', footprint });
  return (await ask('main_server_path/login', { footprint })).response;
}

/** A logged-in player who listens. */
async function connected(life: Life, silenceMs = 200, footprint?: string) {
  const { user_id, session_id } = await logIn(footprint);
  const network = { isOnline: true, isThere: true, changed: new Signal() };
  const match = () => ask('messaging_server_path/veltrane-match', { sessionId: session_id });
  // A client that asks for a beat every 200 ms gets one every 100 ms, as the server halves the
  // wish. So the short default notices a silent server quickly.
  const client = new MessagingClient(life, { match, network, heartbeat: { send: 10_000, receive: silenceMs }, compressFrom: 1000 });
  const heard: string[] = [];
  client.received.add(({ headers, body }) => void heard.push(`${headers['Message-Entity-Type']} ${body}`));
  // The mailbox greets on SUBSCRIBE, so from here on the client is known to be subscribed.
  await expect.poll(() => heard).not.toHaveLength(0); // the greeting, with each new connection
  return { client, heard, network, player: Number(user_id) };
}
type Player = Awaited<ReturnType<typeof connected>>;

/**
 * The keys become the names of the tests.
 */
const mishaps: Readonly<Record<string, (player: Player) => unknown>> = {
  nothing() {},
  'a connection that breaks': () => control.cut(),
  'a server that falls silent': () => control.silence(),
  'a network that lets no WebSocket through': () => control.webSocket(false).then(control.cut),
  async 'a phone without network for a while'({ network }) {
    // The loop assigns straight to the property the client looks at: 100 ms without network, then
    // 100 ms with it.
    for (network.isThere of [false, true]) {
      network.changed.emit();
      await new Promise((done) => setTimeout(done, 100));
    }
  },
};

test.each(Object.entries(mishaps))('%s: both sides hear everything once', async (_, happens) => {
  const life = new Life();
  const player = await connected(life);
  const say = (text: string) => player.client.send(life, 'chat', text);

  await control.push(player.player, 'gift', { coins: 1 }, true);
  // Not awaited, so that the mishap may strike while the message is still on its way.
  const said = [say('one')];
  await happens(player);
  said.push(say('two'));
  await control.push(player.player, 'gift', { coins: 2 }, true);
  // The last text has 1800 characters, more than `compressFrom`, so a long message is covered too.
  await Promise.all([...said, say('three '.repeat(300))]);

  await expect.poll(() => player.heard.filter((each) => each.startsWith('gift'))).toEqual(['gift {"coins":1}', 'gift {"coins":2}']);
  expect((await control.heard(player.player)).map(({ body }) => body)).toEqual(['one', 'two', 'three '.repeat(300)]);
  life.end();
  // One of the mishaps has turned WebSockets off for the whole server.
  await control.webSocket(true);
});

test('a flood of messages is heard once, although the connection breaks before any is confirmed', async () => {
  const life = new Life();
  const { client, heard, player, network } = await connected(life, 10_000); // while it comes, a busy computer has no time for heartbeats
  const setThere = (isThere: boolean) => Object.assign(network, { isThere }).changed.emit();
  setThere(false);
  await expect.poll(() => client.isConnected).toBe(false);
  // The gifts pile up in the mailbox, which keeps up to 1000 messages.
  for (let gift = 0; gift < 250; gift++) await control.push(player, 'gift', { gift }, true);

  const { send } = WebSocket.prototype;
  const losing = vi.spyOn(WebSocket.prototype, 'send').mockImplementation(function (this: WebSocket, bytes) {
    // Drops whatever contains a confirmation and lets the rest through, so the server goes on
    // believing that the gifts are unheard.
    if (!Buffer.from(bytes as Uint8Array).includes('messaging.confirmation')) send.call(this, bytes, {});
  });
  const count = (type: string) => heard.filter((each) => each.startsWith(type)).length;
  setThere(true);
  await expect.poll(() => count('gift')).toBe(250);
  setThere(false);
  await expect.poll(() => client.isConnected).toBe(false);
  losing.mockRestore();
  // Unconfirmed gifts are still waiting, so the new subscription brings them again. The client has
  // to recognise them, and the count stays at 250.
  setThere(true);
  await client.send(life, 'chat', 'Is that all?');
  expect(count('gift')).toBe(250);
  life.end();
});

test('a device that was away hears what another of the same player has confirmed, and both hear it once', async () => {
  const life = new Life();
  const footprint = crypto.randomUUID();
  // One player with two sessions: the mailbox notes for each session what it has still to hear.
  const [one, other] = [await connected(life, 10_000, footprint), await connected(life, 10_000, footprint)];
  const setThere = (isThere: boolean) => Object.assign(other.network, { isThere }).changed.emit();
  setThere(false);
  await expect.poll(() => other.client.isConnected).toBe(false);
  const sent = vi.spyOn(WebSocket.prototype, 'send');
  await control.push(one.player, 'gift', { coins: 1 }, true);
  // `other` is offline, so this confirmation can only come from `one`. It takes just that session
  // out of `missing`, and the gift keeps waiting for `other`.
  await expect
    .poll(() => sent.mock.calls.some(([bytes]) => Buffer.from(bytes as Uint8Array).includes('messaging.confirmation')))
    .toBe(true);
  sent.mockRestore();
  await one.client.send(life, 'chat', 'I have it.'); // the server has taken what was sent before
  setThere(true);
  await control.push(one.player, 'gift', { coins: 2 }, true);
  const gifts = ({ heard }: Player) => heard.filter((each) => each.startsWith('gift'));
  const both = ['gift {"coins":1}', 'gift {"coins":2}'];
  // The second gift may come before or after `other` is back. The order holds either way, because
  // waiting messages are told in the order they were put.
  await expect.poll(() => [gifts(one), gifts(other)]).toEqual([both, both]);
  life.end();
});

test('a computer that has slept listens again before it hangs up on anybody', () => {
  // Must come before `Realtime` is made, so that its sweep runs on the fake timers.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const life = new Life();
  const realtime = new Realtime(life, () => ({ type: 'hello', payload: {}, confirm: false }));
  const { token } = realtime.match('http://localhost', 1, { session: 'a', isValid: () => true }) as { token: string };
  let isClosed = false;
  realtime.open(token, { send() {}, close: () => void (isClosed = true) });
  // Moves the clock without firing timers: eight hours pass, but no sweep adds to `silentMs`.
  vi.setSystemTime(Date.now() + hours(8));
  vi.advanceTimersByTime(20_000);
  expect(isClosed).toBe(false);
  // The first 20 s made four sweeps and `silentMs` 20,000, within the patience of 25,000. The
  // sixth sweep makes it 30,000 and ends the link.
  vi.advanceTimersByTime(20_000);
  expect(isClosed).toBe(true);
  life.end();
});

test('a client that talks nonsense loses its connection, and nobody else does', async () => {
  const life = new Life();
  const { heard, player } = await connected(life, 10_000);
  // The ticket belongs to a new player, so the first one's connection should not be touched.
  const { token } = await ask('messaging_server_path/veltrane-match', { sessionId: (await logIn()).session_id });
  const socket = new WebSocket(`${server.address.replace('http', 'ws')}/server/realtime/socket?token=${token}`);
  await new Promise((open) => socket.once('open', open));
  socket.send(Buffer.from('00000001ffffffff', 'hex'));
  // Waits for the server to hang up; without that the test would time out.
  await new Promise((closed) => socket.once('close', closed));

  await control.push(player, 'gift', { coins: 1 });
  await expect.poll(() => heard.at(-1)).toBe('gift {"coins":1}');
  life.end();
});
