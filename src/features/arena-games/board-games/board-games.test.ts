import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { reader } from '../../../runtime/record.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import { read } from '../../../stand-in/testkit.ts';
import { SkuId } from '../../../store/rewards/api.ts';
import {
  activateBooster,
  addRows,
  type BoardGameInfo,
  BoardGameServer,
  boardTokens,
  boardTokensUpdated,
  boardUserProgress,
  getActiveBoardIndex,
  getShortInfo,
  getUserProgress,
  hasChallengeFinishReward,
  shieldStatus,
} from './api.ts';
import { boardGamesStandIn, playsBoardGame } from './stand-in.ts';

const boardType = 'SNAKES_AND_LADDERS';
const coins = (amount: number) => () => [item(SkuId.COINS, amount)];
const game = playsBoardGame(boardType, {
  flag: 'SnakesV2',
  assetId: 'snakes',
  boards: [1, 2].map((name) => ({
    name: `Board ${name}`,
    columns: 5,
    rows: 4,
    jumps: { 3: 12, 16: 1 },
    prizes: () => ({}),
    reward: coins(100),
  })),
  challengeReward: coins(1000),
  dice: { first: 2, limit: 5, bets: 1 },
});
function newServer(): GameServer {
  const server = new GameServer(boardGamesStandIn);
  server.change((player) => switchFor(player, { SnakesV2: true }));
  return server;
}

test('dice lead over all boards, and each pays once', async () => {
  const server = newServer();
  const { session } = await startGame([], server);
  server.change((player) => {
    game.giveDice(player, 500);
    game.giveBooster(player, 'PERSIST_SHIELD', 1);
  });
  expect(await activateBooster(session, boardType, 'PERSIST_SHIELD')).toBe(true);
  await expect(activateBooster(session, boardType, 'MOVE_BOOST')).rejects.toThrow('cannot be activated');
  const sources: string[] = [];
  let position = 0;
  for (let moves = 0; !sources.includes('CHALLENGE') && moves < 500; moves++) {
    const { startPosition, rewards } = await session.ask(BoardGameServer.play, { boardType });
    expect(startPosition).toBe(position);
    ({ position } = (await session.ask(BoardGameServer.state, { boardType })).userState);
    sources.push(...rewards.map(({ source }) => source));
    if (hasChallengeFinishReward(rewards)) expect(rewards.map(({ sku }) => sku.skuData.amount)).toEqual([100, 1000]);
  }
  expect(sources).toEqual(['BOARD', 'BOARD', 'CHALLENGE']);
  expect(server.change((player) => player.coins)).toBe(1_001_200);
});

test('dice that were bought outlast the challenge, and those from spins do not', () => {
  const server = newServer();
  const dice = () => server.change((player) => [game.stateOf(player).regular, game.stateOf(player).expiring]);
  server.change((player) => {
    game.giveDice(player, 7);
    game.stateOf(player).expiring = 5;
  });
  server.skip(server.change((player) => game.stateOf(player).season.endsAt) - clock.now());
  expect(dice()).toEqual([7, 2]);
});

test.each([true, false])('a server may say %s to a booster', async (data) => {
  expect(await read(BoardGameServer.activateBooster, { boardType, booster: 'MOVE_BOOST' }, { data })).toBe(data);
});

test('spins bring dice, and messages that make no sense reach nobody', async () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  const server = newServer();
  const { session, say } = await startGame([], server);
  const told: number[] = [];
  session.on(boardTokensUpdated, ({ tokens }) => void told.push(tokens));
  server.spin({ bet: 100_000 });
  await expect.poll(() => told).toEqual([3]);
  for (const payload of [undefined, { tokens: -1, maxTokens: 5 }]) say('TOKENS_RECEIVED', payload);
  const warnings = warned.mock.calls.map((call) => /dto.*/.exec(call.join())?.[0]);
  expect([told, warnings]).toEqual([[3], ['dto is undefined.', 'dto data is incorrect.']]);
  expect(await getUserProgress(session, boardType)).toMatchObject({ totalTokens: 3, maxTokens: 5, total: 0 });
});

test('between two challenges there is neither a board nor progress', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = newServer();
  server.change((player) => switchFor(player, { SnakesV2: false }));
  const { session } = await startGame([], server);
  expect([await getShortInfo(session, boardType), await getUserProgress(session, boardType)]).toEqual([undefined, undefined]);
});

test.each([
  ['shield', shieldStatus, '', 'NO_SHIELD'],
  ['shield', shieldStatus, null, 'NO_SHIELD'],
  ['shield', shieldStatus, 'WASTED', 'WASTED'],
  ['shield', shieldStatus, 'LENT', 'UNKNOWN'],
  ['tokens', boardTokens, { tokens: 3, maxTokens: 0 }, undefined],
  ['tokens', boardTokens, { maxTokens: 10 }, undefined],
  ['tokens', boardTokens, { tokens: -3, maxTokens: 10 }, { tokens: 0, maxTokens: 10 }],
  ['progress', boardUserProgress, { goal: { amount: 9 }, tokens: 1, maxTokens: 4 }, undefined],
])('a %s of the server is read: %#', (_, form, raw, expected) => expect(reader<any>(form)(raw)).toEqual(expected));

test('rows that are added below lift the player, and without an active board the last one counts', () => {
  const info = { userState: { position: 3 }, boardState: { columnsQuantity: 5, rowsQuantity: 4 } } as BoardGameInfo;
  const { userState, boardState } = addRows(info, 2);
  expect([userState.position, boardState.rowsQuantity]).toEqual([13, 6]);
  expect([
    getActiveBoardIndex([{ state: 'COMPLETED' }, { state: 'ACTIVE' }, { state: 'LOCKED' }]),
    getActiveBoardIndex([{ state: 'LOCKED' }, { state: 'LOCKED' }]),
  ]).toEqual([1, 1]);
});
