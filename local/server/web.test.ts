import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { segments } from '../../src/runtime/server/flags.ts';
import { steer } from './control.ts';
import { type Running, startServer } from './web.ts';

let server: Running;
let session: string;
beforeAll(async () => {
  server = await startServer();
  session = await logIn(server, 'a guest');
});
afterAll(() => server.close());

const ask = ({ address }: Running, path: string, body: string) => fetch(`${address}/server/${path}`, { method: 'POST', body });

async function logIn(at: Running, footprint: string): Promise<string> {
  await ask(at, 'main_server_path/login', JSON.stringify({ cmd: 'SA_REGISTER', footprint }));
  const answer = await ask(at, 'main_server_path/login', JSON.stringify({ footprint }));
  return ((await answer.json()) as { response: { session_id: string } }).response.session_id;
}
const spin = (bet: number, guid: string) => JSON.stringify({ session_id: session, bet, guid });

test.each([
  { asked: 'without a session', path: 'main_server_path/7/spin', body: () => '{}', status: 401, says: 'This session is unknown.' },
  { asked: 'with half a body', path: 'main_server_path/7/spin', body: () => '{"bet":', status: 400, says: 'This is no JSON' },
  { asked: 'with a number', path: 'main_server_path/7/spin', body: () => '7', status: 400, says: 'The body should be a record or a list.' },
  {
    asked: 'with a word for a number',
    path: 'main_server_path/7/spin',
    body: () => spin('all' as never, 'a'),
    status: 400,
    says: 'spin.bet should be a number',
  },
  {
    asked: 'with far too much',
    path: 'main_server_path/login',
    body: () => 'x'.repeat(1_100_000),
    status: 413,
    says: 'may have 1000000 bytes',
  },
  {
    asked: 'for something that is not there',
    path: 'main_server_path/cheat',
    body: () => spin(1, 'b'),
    status: 404,
    says: 'There is no main_server_path/cheat here.',
  },
  {
    asked: 'for a bet that the machine does not offer',
    path: 'main_server_path/7/spin',
    body: () => spin(7, 'c'),
    status: 422,
    says: 'offers no bet of 7',
  },
  {
    asked: 'to steer a server that is not steered',
    path: 'control/set',
    body: () => '[1,{"coins":5}]',
    status: 401,
    says: 'This session is unknown.',
  },
])('a request $asked is refused with a reason', async ({ path, body, status, says }) => {
  const answer = await ask(server, path, body());
  const text = await answer.text();
  expect([answer.status, text]).toEqual([status, expect.stringContaining(says)]);
  expect(text).not.toMatch(/\.ts|node_modules/);
});

test('a pack of stubs brings the same outcome with every spin, for those who may use it', async () => {
  const steered = await startServer({ control: true });
  session = await logIn(steered, 'a tester');
  await ask(steered, 'main_server_path/7/startGame', spin(0, 'a'));
  const spinWins = async (guid: string) => {
    const answer = await ask(steered, 'game_api_stubs_path/1/7/spin', spin(1000, guid));
    const { errorCode, response } = (await answer.json()) as { errorCode: number; response?: { spinResult: { winAmount: number } } };
    return response ? response.spinResult.winAmount > 0 : errorCode;
  };
  const refused = await spinWins('b');
  await steer(steered.address).flags({ [segments.SCF]: true });
  expect([refused, await spinWins('c'), await spinWins('d'), await spinWins('e')]).toEqual([403, true, true, true]);
  await steered.close();
});

test('a server stops without waiting for anybody, and the next one in its place knows players and paid spins', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const file = join(folder, 'players.db');
  const before = await startServer({ file, control: true });
  session = await logIn(before, 'another guest');
  await ask(before, 'main_server_path/7/startGame', spin(0, 'a'));
  const first = await (await ask(before, 'main_server_path/7/spin', spin(1000, 'b'))).text();

  const ticket = async () => (await (await ask(before, 'messaging_server_path/veltrane-match', spin(0, 'c'))).json()).token as string;
  const deaf = new WebSocket(`${before.address.replace('http', 'ws')}/server/realtime/socket?token=${await ticket()}`);
  await once(deaf, 'open');
  deaf.pause();
  const poll = await (await ask(before, `realtime/poll/open?token=${await ticket()}`, '')).text();
  await steer(before.address).trouble({ path: 'main_server_path/7/startGame', delay: 3_600_000 });
  const waiting = Promise.allSettled([
    fetch(`${before.address}/server/realtime/poll/${poll}`),
    ask(before, 'main_server_path/7/startGame', spin(0, 'd')),
  ]);
  await expect.poll(() => steer(before.address).seen('main_server_path/7/startGame')).toHaveLength(2);
  const port = Number(new URL(before.address).port);
  await expect(startServer({ port })).rejects.toThrow('EADDRINUSE');
  await Promise.all([before.close(), before.close(), waiting]);
  deaf.terminate();

  const after = await startServer({ file, port });
  const again = await (await ask(after, 'main_server_path/7/spin', spin(1000, 'b'))).text();
  expect(again).toBe(first);
  await after.close();
  rmSync(folder, { recursive: true });
});
