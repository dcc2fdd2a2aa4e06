import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { WebSocket, WebSocketServer } from 'ws';
import { Game } from '../local/server/game.ts';
import { Store } from '../local/server/store.ts';
import { startServer } from '../local/server/web.ts';
import { MessagingClient } from '../src/net/messaging-client.ts';
import { Life } from '../src/runtime/life.ts';
import { Signal } from '../src/runtime/signal.ts';
import type { Row } from './row.ts';

const text = JSON.stringify({ quest: 'harbour', points: 250, friends: ['Ann', 'Bo', 'Cy'], until: 1_800_000_000_000 });
const [rounds, burst] = [100, 100];

/** The best of a few times: the first ones only warm the engine up. */
async function timed(work: () => Promise<unknown>): Promise<number> {
  let best = Infinity;
  for (let time = 0; time < 5; time++) {
    const began = performance.now();
    await work();
    best = Math.min(best, performance.now() - began);
  }
  return best;
}

/** Bursts of messages, the next one when all of the last have been confirmed. */
async function talk(send: () => Promise<unknown>): Promise<void> {
  for (let round = 0; round < rounds; round++) await Promise.all(Array.from({ length: burst }, send));
}

async function ours(): Promise<number> {
  Object.assign(globalThis, { WebSocket });
  const [server, life] = [await startServer(), new Life()];
  const ask = async (path: string, fields: object) =>
    (await fetch(`${server.address}/server/${path}`, { method: 'POST', body: JSON.stringify(fields) })).json();
  await ask('main_server_path/login', { cmd: 'SA_REGISTER', footprint: 'bench' });
  const { response } = await ask('main_server_path/login', { footprint: 'bench' });
  const match = () => ask('messaging_server_path/veltrane-match', { sessionId: response.session_id });
  const client = new MessagingClient(life, { match, network: { isOnline: true, isThere: true, changed: new Signal() } });
  const time = await timed(() => talk(() => client.send(life, 'quest.progress', text)));
  life.end();
  await server.close();
  return time;
}

async function plain(): Promise<number> {
  const server = new WebSocketServer({ port: 0 });
  server.on('connection', (socket) => socket.on('message', (data) => socket.send(data)));
  const client = new WebSocket(`ws://127.0.0.1:${(server.address() as AddressInfo).port}`);
  await once(client, 'open');
  const waiting: (() => void)[] = [];
  client.on('message', () => waiting.shift()!());
  const send = () =>
    new Promise<void>((done) => {
      waiting.push(done);
      client.send(text);
    });
  const time = await timed(() => talk(send));
  client.close();
  server.close();
  return time;
}

const spins = 20_000;
/** A hundred players at once, from the request that has been read to the text of its answer: reels, pay table, wallet, journal. */
async function spinning(store: Store): Promise<number> {
  const game = new Game(store, []);
  const players = await Promise.all(
    Array.from({ length: 100 }, async (_, i) => {
      await game.answer('main_server_path/login', { cmd: 'SA_REGISTER', footprint: `${i}` });
      const { response } = JSON.parse(await game.answer('main_server_path/login', { footprint: `${i}` }));
      await game.answer('main_server_path/7/startGame', response);
      await game.change(i + 1, 'bench', (player) => void (player.coins = 1e12));
      return { session_id: response.session_id, next: 'spin' };
    }),
  );
  let guid = 0;
  return timed(() =>
    Promise.all(
      players.map(async (player) => {
        for (let spin = 0; spin < spins / players.length; spin++) {
          const answer = await game.answer(`main_server_path/7/${player.next}`, { ...player, bet: 1000, guid: guid++ });
          player.next = /"next":"([^"]+)"/.exec(answer)![1]!;
        }
      }),
    ),
  );
}

async function spinningOnDisk(): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const store = new Store(join(folder, 'players.db'));
  const time = await spinning(store);
  store.close();
  rmSync(folder, { recursive: true });
  return time;
}

export default [
  { what: '10,000 messages confirmed, beside a plain echo', measure: async () => ({ ours: await ours(), plain: await plain() }) },
  { what: '20,000 spins in memory, beside the aim of 1 s', measure: async () => ({ ours: await spinning(new Store()), plain: 1000 }) },
  { what: '20,000 spins in a file, beside the aim of 1 s', measure: async () => ({ ours: await spinningOnDisk(), plain: 1000 }) },
] satisfies Row[];
