import { expect, test } from 'vitest';
import { anything, int, text } from '../../src/runtime/record.ts';
import { get, post, server } from '../../src/runtime/server.ts';
import { asker } from '../../src/stand-in/asker.ts';
import { refuse } from '../../src/stand-in/refusal.ts';
import { standIn } from '../../src/stand-in/stand-in.ts';
import { Game } from './game.ts';
import { routesIn } from './gather.ts';
import { Store } from './store.ts';

const ClanServer = server('stage_data:clans', {
  read: get('clan/{clanId}', { clanId: text }, text),
  join: post('clan/{clanId}', { clanId: text }, text),
  mine: get('/clan/mine', {}, text),
  donate: post('donate', { coins: int }, text),
  tongue: get('tongue', {}, text),
});
const clans = standIn(ClanServer, {
  read: (_, { clanId }) => `reads ${clanId}`,
  join: (_, { clanId }) => `joins ${clanId}`,
  mine: () => 'mine',
  donate: (player, { coins }) => ((player.coins -= coins) < 0 ? refuse(-14, 'Too poor.', 'sorry') : `${player.coins} left`),
  tongue: () => asker().language,
});

const PlainServer = server(
  'stage_data:clans',
  { members: get('members', {}, anything), count: get('count', {}, anything), none: get('none', {}, anything) },
  'SIMPLE',
);
const plain = standIn(PlainServer, { members: () => [{ id: 7 }], count: () => 12, none: () => undefined });

function open(spoken?: string) {
  const game = new Game(new Store(), [...Object.values(clans), ...Object.values(plain)]);
  const sessionId = game.store.people.openSession(game.store.register({ footprint: 'a' }), spoken);
  return async (path: string, fields = {}, http = 'POST') => JSON.parse(await game.answer(`clans/${path}`, { sessionId, ...fields }, http));
}

test.each([
  ['GET', 'clan/a%2Fb', 'reads a/b'],
  ['POST', 'clan/7', 'joins 7'],
  ['GET', 'clan/mine', 'mine'],
])('%s %s %s', async (http, path, data) => {
  expect(await open()(path, {}, http)).toMatchObject({ data });
});

test('a plain service answers with a list, a number or an empty record', async () => {
  const ask = open();
  expect([await ask('members', {}, 'GET'), await ask('count', {}, 'GET'), await ask('none', {}, 'GET')]).toEqual([
    [{ id: 7 }],
    12,
    { userStatus: expect.anything() },
  ]);
});

test('each player is answered in the language in which they have logged in', async () => {
  const [german, other] = [open('de'), open()];
  expect([(await german('tongue', {}, 'GET')).data, (await other('tongue', {}, 'GET')).data]).toEqual(['de', 'en']);
});

test('a refusal has its code and costs nothing, and a request is booked once however old its guid is', async () => {
  const ask = open();
  expect(await ask('donate', { coins: 2e6 })).toMatchObject({ error: { code: -14 }, data: 'sorry' });
  const first = await ask('donate', { coins: 1, guid: 'first' });
  for (let guid = 0; guid < 500; guid++) await ask('donate', { coins: 1, guid });
  expect([await ask('donate', { coins: 1, guid: 'first' }), (await ask('donate')).data]).toEqual([first, '999499 left']);
});

test('a route that two files answer is refused, and both are named', () => {
  const files = ['src/a/stand-in.ts', 'src/b/stand-in.ts'].map((file) => [file, [clans] as unknown[]] as const);
  expect(() => routesIn(files)).toThrow('in src/a/stand-in.ts and in src/b/stand-in.ts');
});
