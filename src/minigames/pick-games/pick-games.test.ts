import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { segments } from '../../runtime/server/flags.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { days } from '../../stand-in/time.ts';
import { getBoardInfo, pickGame, PickGameServer, progressUpdated, totalPicksAmount } from './api.ts';
import { pickGamesStandIn, playsPickGame } from './stand-in.ts';

const type = 'DOORS_GAME';
const pickGameId = 7;
const coins = (amount: number) => ({ items: [item(SkuId.COINS, amount)] });
operators({ on: [segments.DOORS_GAME] });
playsPickGame(type, {
  pickGameId,
  assetId: 'doors',
  flag: segments.DOORS_GAME,
  runs: { days: 7 },
  tickets: SkuId.DOORS_EXTRA_TICKETS,
  maxFreePicks: 4,
  spins: 2,
  boards: () => [
    [coins(100), coins(10), {}],
    [coins(5000), {}],
  ],
});

async function enter() {
  const server = new GameServer(pickGamesStandIn);
  const { session } = await startGame([], server);
  /** Opens the first window that is closed. */
  const pickNext = async () => {
    const { windowsAmount, opened } = (await getBoardInfo(session, pickGameId, type))!;
    const closed = Array.from({ length: windowsAmount }, (_, i) => i).find((i) => !opened.some(({ window }) => window === i));
    return session.ask(PickGameServer.pick, { pickGameId, type, window: closed! });
  };
  return { server, session, game: pickGame({ type }), pickNext };
}

test('spins bring a free pick until the player holds all that they can', async () => {
  const { server, session, game } = await enter();
  const log: unknown[] = [];
  const first = await session.ask(game);
  session.on(progressUpdated, ({ guid, progress, target }) => void log.push([guid === first?.guid, progress, target]));
  for (let i = 0; i < 3; i++) server.spin();
  await expect.poll(() => session.get(game).value?.freePicksAmount).toBe(4);
  expect([first?.freePicksAmount, first?.status, session.get(game).value?.status]).toEqual([3, 'ACTIVE', 'COMPLETED']);
  expect(log).toEqual([
    [true, 1, 2],
    [true, 2, 2],
  ]);
});

test('tickets are told at once, and the game goes with its last day', async () => {
  const { server, session, game } = await enter();
  await session.ask(game);
  server.change((player) => grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, 5)]));
  await expect.poll(() => totalPicksAmount(session.get(game).value!)).toBe(8);
  const { guid } = session.get(game).value!;
  server.skip(days(7));
  expect((await session.ask(game))?.guid).not.toBe(guid);
});

test('every pick pays what it shows, until both boards are done and the first one is closed again', async () => {
  const { server, session, pickNext } = await enter();
  server.change((player) => {
    player.coins = 0;
    grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, 10)]);
  });
  const board = () => getBoardInfo(session, pickGameId, type);
  const seen: unknown[] = [];
  let [won, picks] = [0, 0];
  for (let done = 0; done < 2;) {
    const { currentBoardId, isLastBoard } = (await board())!;
    const result = await pickNext();
    picks++;
    for (const { skuData } of result.rewardInfoList) won += skuData.amount!;
    expect(result.totalPicksAmount).toBe(13 - picks);
    if (result.outcome !== 'BOARD_COMPLETED') continue;
    done++;
    seen.push([currentBoardId, isLastBoard]);
  }
  expect(seen).toEqual([
    [1, false],
    [2, true],
  ]);
  expect(server.change(({ coins }) => coins)).toBe(won);
  expect(await board()).toMatchObject({ currentBoardId: 1, opened: [], cycleReward: { skuData: { amount: 5000 } } });
});

test('a pick that cannot be is refused and costs nothing', async () => {
  const { server, session, pickNext } = await enter();
  const picks = async () => totalPicksAmount((await server.ask(PickGameServer.getPickGameProgressInfo, { type }))!);
  for (const window of [3, -1])
    await expect(session.ask(PickGameServer.pick, { pickGameId, type, window })).rejects.toThrow(`Window ${window} cannot be opened`);
  expect(await picks()).toBe(3);
  while ((await picks()) > 0) await pickNext();
  await expect(pickNext()).rejects.toThrow('no picks left');
});

test('a board that cannot be loaded is none', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { server, session } = await enter();
  server.answer('pick-games/{pickGameId}/board', () => ({ pickGameId: 'all' }));
  expect(await getBoardInfo(session, pickGameId, type)).toBeUndefined();
  errors.mockRestore();
});
