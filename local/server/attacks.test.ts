/*
 * Sends a running test server requests that it must turn down, and checks how it does so: by
 * status, by an error in the answer, or by closing a socket. One server and one logged-in session
 * are made when the module loads and are shared by the tests, so what one test does to them the
 * next ones meet. Two tests need no server: they call the frame reader and the store directly.
 */
import { once } from 'node:events';
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { deflateRawSync, gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { read } from './stomp.ts';
import { Store } from './store.ts';
import { testServer } from './testkit.ts';

const { server, control } = await testServer();
/**
 * A string is sent as it stands, so a test can write JSON by hand; building the deeply nested body
 * as an object would overflow JSON.stringify itself.
 */
const ask = (path: string, body: string | object) =>
  fetch(`${server.address}/server/${path}`, { method: 'POST', body: typeof body === 'string' ? body : JSON.stringify(body) });

/**
 * Registering comes first because a login with an unknown footprint is denied.
 */
async function logIn(footprint: string) {
  await ask('main_server_path/login', { cmd: 'SA_REGISTER', footprint });
  const { response } = await (await ask('main_server_path/login', { footprint })).json();
  return response as { session_id: string; user_id: string };
}
const { session_id } = await logIn('an attacker');

/** Unlike `fetch`, it may name any host. */
const statusOf = (path: string, method: string, headers: Record<string, string>) =>
  new Promise((done) =>
    request(`${server.address}/server/${path}`, { method, headers }, (answer) => done(answer.resume().statusCode)).end(
      method === 'POST' ? '[]' : undefined,
    ),
  );

// An origin has to match the host with its port, so 5173 and 8080 on localhost are foreign to each
// other. The last host merely begins with "localhost", which must not be enough.
test.each([
  ['the own page', 'POST', 'control/player', { host: 'localhost:5173', origin: 'http://localhost:5173' }, 200],
  [
    'the own page by HTTPS',
    'POST',
    'control/player',
    { host: 'localhost', origin: 'https://localhost', 'x-forwarded-proto': 'https' },
    200,
  ],
  ['a foreign page', 'POST', 'control/player', { origin: 'https://evil.test' }, 403],
  ['a sandboxed page', 'POST', 'control/player', { origin: 'null' }, 403],
  ['a page on another port', 'POST', 'control/player', { host: 'localhost:5173', origin: 'http://localhost:8080' }, 403],
  ['a picture in a foreign page', 'GET', 'control/cut', {}, 403],
  ['a name that was pointed at us', 'GET', 'time', { host: 'localhost.evil.test' }, 403],
])('%s that sends %s %s', async (_, method, path, headers, status) => {
  expect(await statusOf(path, method, headers)).toBe(status);
});

// Bodies of a wrong shape or size get 400, well-formed requests for a machine out of reach get
// 422. The records with a toString of 1 make String() throw, so they have to be refused before
// anything converts them.
test.each([
  ['a record for a session', '7/spin', '{"session_id":{"toString":1}}', 400],
  ['a record for a guid', '7/spin', { session_id, guid: { toString: 1 } }, 400],
  ['deep nesting', '7/spin', `{"session_id":"${session_id}","bet":${'['.repeat(100_000)}${']'.repeat(100_000)}}`, 400],
  ['a novel', '7/spin', { session_id, bet: 'x'.repeat(100_000) }, 400],
  ['an endless list', '7/spin', { session_id, bet: Array(100_000).fill(1) }, 400],
  ['an endless guid', '7/startGame', { session_id, guid: 'x'.repeat(5000) }, 400],
  ['a machine above their level', '696/startGame', { session_id }, 422],
  ['a machine that is not there', '99999/startGame', { session_id }, 422],
])('who sends %s is refused', async (_, path, body, status) => {
  expect((await ask(`main_server_path/${path}`, body)).status).toBe(status);
});

test('the cheat service tells nothing to a player outside its segment', async () => {
  const answer = await fetch(`${server.address}/server/cheat_service_path/cheat/waiting?sessionId=${session_id}`);
  expect(await answer.json()).toMatchObject({ error: { code: 403 } });
});

test('packed requests without a login do not fill the memory', async () => {
  // Each item takes 98 characters, so the list unpacks to 979,906, just under a megabyte, from a
  // very small body. Fifteen of them are sent in turn, and fewer than five may still be held
  // afterwards.
  const body = gzipSync(`[${`"${'x'.repeat(95)}",`.repeat(9999)}{}]`);
  for (let i = 0; i < 15; i++)
    await fetch(`${server.address}/server/events`, { method: 'POST', body, headers: { 'content-encoding': 'gzip' } });
  expect((await control.seen('events')).length).toBeLessThan(5);
});

test('one message of a socket unpacks to a megabyte at most, in however many frames', () => {
  const packed = deflateRawSync(`SEND\n\n${' '.repeat(600_000)}\0`);
  // A frame begins with two big-endian numbers, here 2 and the packed length; swap32 turns round
  // the little-endian bytes of Int32Array. One frame unpacks to about 600,000 bytes and passes,
  // two together exceed the limit, which therefore counts across frames.
  const frame = Buffer.concat([Buffer.from(Int32Array.of(2, packed.length).buffer).swap32(), packed]);
  expect([...read(frame)]).toHaveLength(1);
  expect(() => [...read(Buffer.concat([frame, frame]))]).toThrow(RangeError);
});

test('a revoked session loses its socket, and a foreign page gets none', async () => {
  const victim = await logIn('a victim');
  const { token } = await (await ask('messaging_server_path/veltrane-match', victim)).json();
  const address = `${server.address.replace('http', 'ws')}/server/realtime/socket?token=${token}`;
  await expect(once(new WebSocket(address, { origin: 'https://evil.test' }), 'open')).rejects.toThrow(/socket hang up|ECONNRESET/);
  const socket = new WebSocket(address);
  await once(socket, 'open');
  const beats = setInterval(() => socket.send(Buffer.of(0, 0, 0, 1, 0, 0, 0, 1, 10)), 1000);
  // The wait for the close is set up before the sessions are revoked, so the event cannot be
  // missed. The client keeps sending meanwhile.
  await Promise.all([once(socket, 'close'), control.revoke(Number(victim.user_id))]);
  clearInterval(beats);
});

test('who reads the file learns neither footprints nor sessions', () => {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const store = new Store(join(folder, 'players.db'));
  const session = store.people.openSession(store.register({ footprint: 'secret footprint' }));
  store.close();
  // Latin-1 gives each byte one character, so no text is lost in decoding. The word "players" has
  // to be found: it proves that the search really reads what the store wrote.
  const bytes = String(readdirSync(folder).map((file) => readFileSync(join(folder, file), 'latin1')));
  rmSync(folder, { recursive: true });
  expect(['players', 'secret footprint', session].filter((word) => bytes.includes(word))).toEqual(['players']);
});
