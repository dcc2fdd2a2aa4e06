/*
 * Times 10,000 messages that are each confirmed, through the game's messaging client and server
 * and through a bare WebSocket echo, so that the ratio shows what the game's way of messaging
 * adds. Both sides send the same text with `talk` and leave the choice of the best time to
 * `bestOf`. Each starts its own server and closes it once its time is known.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { WebSocket, WebSocketServer } from 'ws';
import { startServer } from '../local/server/web.ts';
import { MessagingClient } from '../src/net/messaging-client.ts';
import { Life } from '../src/runtime/life.ts';
import { Signal } from '../src/runtime/signal.ts';
import { bestOf, type Row, type Run } from './row.ts';

const text = JSON.stringify({ quest: 'harbour', points: 250, friends: ['Ann', 'Bo', 'Cy'], until: 1_800_000_000_000 });
const [rounds, burst] = [100, 100];

/** Bursts of messages, the next one when all of the last have been confirmed. */
async function talk(send: () => Promise<unknown>): Promise<void> {
  for (let round = 0; round < rounds; round++) await Promise.all(Array.from({ length: burst }, send));
}

async function ours(run: Run): Promise<number> {
  Object.assign(globalThis, { WebSocket });
  const [server, life] = [await startServer(), new Life()];
  const ask = async (path: string, fields: object) =>
    (await fetch(`${server.address}/server/${path}`, { method: 'POST', body: JSON.stringify(fields) })).json();
  // Registers the footprint first; the login after it brings the session id that `match` sends.
  await ask('main_server_path/login', { cmd: 'SA_REGISTER', footprint: 'bench' });
  const { response } = await ask('main_server_path/login', { footprint: 'bench' });
  const match = () => ask('messaging_server_path/veltrane-match', { sessionId: response.session_id });
  const client = new MessagingClient(life, { match, network: { isOnline: true, isThere: true, changed: new Signal() } });
  const time = await bestOf(run, () => talk(() => client.send(life, 'quest.progress', text)));
  life.end();
  await server.close();
  return time;
}

async function plain(run: Run): Promise<number> {
  // Port 0 lets the system choose a free port, which the client reads back from `address()`.
  const server = new WebSocketServer({ port: 0 });
  server.on('connection', (socket) => socket.on('message', (data) => socket.send(data)));
  const client = new WebSocket(`ws://127.0.0.1:${(server.address() as AddressInfo).port}`);
  await once(client, 'open');
  const waiting: (() => void)[] = [];
  // Echoes come back in the order of sending on one connection, so each confirms the message that
  // has waited longest.
  client.on('message', () => waiting.shift()!());
  const send = () =>
    new Promise<void>((done) => {
      waiting.push(done);
      client.send(text);
    });
  const time = await bestOf(run, () => talk(send));
  client.close();
  server.close();
  return time;
}

export default [
  { what: '10,000 messages confirmed, beside a plain echo', measure: async (run) => ({ ours: await ours(run), plain: await plain(run) }) },
] satisfies Row[];
