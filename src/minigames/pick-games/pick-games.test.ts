/*
 * Plays one small pick game against the server side in memory and checks what the client's live
 * game, its boards and its picks show. `enter` gives each test its own server and session, with
 * helpers that open the next window or send progress by hand. Spins, tickets and time move the
 * server, and the client follows through messages and new reads, so most expectations are polled.
 * Some tests replace a single answer of the server to get a late, lost or incomplete one.
 */
import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Unreachable } from '../../runtime/server.ts';
import { segments } from '../../runtime/server/flags.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { tell } from '../../stand-in/people.ts';
import { days } from '../../stand-in/time.ts';
import { getBoardInfo, pick, pickGame, progressUpdated, totalPicksAmount } from './api.ts';
import { PickGameProgressed, PickGameServer } from './server.ts';
import { pickGamesStandIn, playsPickGame } from './stand-in.ts';

const type = 'DOORS_GAME';
const pickGameId = 7;
const coins = (amount: number) => ({ items: [item(SkuId.COINS, amount)] });
// Declared once for all tests, which count on these numbers: a run starts with 3 free picks, holds
// 4 at most and gains one for every 2 spins.
playsPickGame(type, {
  pickGameId,
  assetId: 'doors',
  flag: segments.DOORS_GAME,
  runs: { days: 7 },
  tickets: SkuId.DOORS_EXTRA_TICKETS,
  maxFreePicks: 4,
  spins: 2,
  // The first entry of each board completes it, here 100 and 5000 coins, and the 5000 are also the
  // reward of the cycle. An entry without items is an empty window.
  boards: () => [
    [coins(100), coins(10), {}],
    [coins(5000), {}],
  ],
});

/**
 * The flag is switched on before the session starts, since the game does not run for a player
 * without it.
 */
async function enter() {
  const server = new GameServer(pickGamesStandIn);
  server.change((player) => switchFor(player, { [segments.DOORS_GAME]: true }));
  const { session } = await startGame([], server);
  /** Opens the first window that is closed. */
  const pickNext = async () => {
    const { windowsAmount, opened } = (await getBoardInfo(session, pickGameId, type))!;
    // The lowest number that is not among the opened ones: with window 0 open out of 3, this is 1.
    const closed = Array.from({ length: windowsAmount }, (_, i) => i).find((i) => !opened.some(({ window }) => window === i));
    return session.ask(pick, { pickGameId, type, window: closed! });
  };
  /** A spin has brought the next pick so many quarters of the way nearer. */
  const progressed = (run: string, progress: number) =>
    server.change((player) =>
      tell(player, PickGameProgressed, {
        packageId: 'doors',
        laneId: 0,
        userState: JSON.stringify({ guid: run, progress }) as never,
        goal: JSON.stringify({ target: 4 }) as never,
      }),
    );
  return { server, session, game: pickGame({ type }), pickNext, progressed };
}

// The first spin reports 1 of 2, the second 2 of 2 and brings the fourth pick. The third finds the
// player at the maximum, so it is neither counted nor reported, and the log ends at two entries.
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

test('a widget follows every spin on the way to the next pick, and no other run', async () => {
  const { session, game, progressed } = await enter();
  const { guid } = (await session.ask(game))!;
  const seen: unknown[] = [];
  session.on(session.get(game).changed, (now) => void seen.push([now?.freePicksAmount, now?.currentProgress]));
  // Sent first on purpose: if the other run were not ignored, its 3 of 4 would appear as 75
  // percent before the expected 25.
  progressed('last week', 3);
  progressed(guid, 1);
  await expect.poll(() => seen).toEqual([[3, 25]]);
});

test('a server that names no run still tells that something has moved', async () => {
  const { server, session, game, progressed } = await enter();
  const told = await session.ask(game);
  // The message itself carries no picks, so the 4 can only come from a new read of this answer.
  server.answer('pick-games/progress', () => ({ ...told, freePicksAmount: 4 }));
  progressed('', 1);
  await expect.poll(() => session.get(game).value?.freePicksAmount).toBe(4);
});

// The first message reaches its target of 4 and starts a read, which stays open until `arrive` is
// called. The second, 1 of 4, would normally just set 25 percent, but a value set now would
// outrank the pending answer and the fourth pick would be lost. It must lead to another read
// instead.
test('progress that comes while a new pick is read does not hide it', async () => {
  const { server, session, game, progressed } = await enter();
  const { guid } = (await session.ask(game))!;
  const told = await server.ask(PickGameServer.getPickGameProgressInfo, { type });
  let arrive!: (answer: unknown) => void;
  const answer = new Promise((resolve) => (arrive = resolve));
  // Each read from here on waits for the same promise, so the test decides when the answer comes.
  server.answer('pick-games/progress', () => answer);
  progressed(guid, 4);
  progressed(guid, 1);
  arrive({ ...told, freePicksAmount: 4 });
  await expect.poll(() => session.get(game).value?.freePicksAmount).toBe(4);
});

test('a pick is gone from the game at once, even if its answer is lost', async () => {
  const { server, session, game, pickNext } = await enter();
  await session.ask(game);
  const left = () => totalPicksAmount(session.get(game).value!);
  await pickNext();
  await expect.poll(left).toBe(2);
  const told = await server.ask(PickGameServer.getPickGameProgressInfo, { type });
  // Plays a server that has counted the second pick, 3 - 2 = 1, although its reply fails below.
  // The client finds out because `make` signals the pick in its `finally`, which leads to a new
  // read.
  server.answer('pick-games/progress', () => ({ ...told, freePicksAmount: 1 }));
  server.answer('pick-games/{pickGameId}/pick', () => Promise.reject(new Unreachable()));
  await expect(pickNext()).rejects.toThrow(Unreachable);
  await expect.poll(left).toBe(1);
});

test.each([
  { why: 'beside its id', reward: { skuId: '9', gameConfigId: 'premium', skuData: {} } },
  { why: 'in its data', reward: { skuId: '9', skuData: { gameConfigId: 'premium' } } },
])('a reward tells its jackpot wheel $why', async ({ reward }) => {
  const { server, session, pickNext } = await enter();
  // Has no `jackpotWheels`, so the client has to derive them from `rewards`. The cycle's reward
  // names the same wheel but is not searched, hence a single wheel at the end.
  server.answer('pick-games/{pickGameId}/board', () => ({
    pickGameId,
    currentBoardId: 1,
    windowsAmount: 2,
    cycleReward: reward,
    rewards: [reward],
  }));
  server.answer('pick-games/{pickGameId}/pick', () => ({ rewardInfoList: [reward] }));
  const { cycleReward, rewards, jackpotWheels } = (await getBoardInfo(session, pickGameId, type))!;
  const { rewardInfoList } = await pickNext();
  expect([cycleReward, ...rewards, ...rewardInfoList].map((each) => each?.gameConfigId)).toEqual(['premium', 'premium', 'premium']);
  expect(jackpotWheels).toEqual([{ boardId: 1, gameConfigId: 'premium' }]); // this server has no list of them
});

test('tickets are told at once, and the game goes with its last day', async () => {
  const { server, session, game } = await enter();
  await session.ask(game);
  // Tickets become extra picks, which the limit of 4 does not touch: 3 free and 5 extra make 8.
  server.change((player) => grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, 5)]));
  await expect.poll(() => totalPicksAmount(session.get(game).value!)).toBe(8);
  const { guid } = session.get(game).value!;
  // The whole length of a run, so its finish time has passed and the next `ask` reads anew. The
  // check holds for a new run as well as for no game.
  server.skip(days(7));
  expect((await session.ask(game))?.guid).not.toBe(guid);
});

test('every pick pays what it shows, until both boards are done and the first one is closed again', async () => {
  const { server, session, pickNext } = await enter();
  // Both boards have 5 windows together, more than the 3 free picks could open. The 10 extra ones
  // make 13, from which the loop counts down. Coins start at zero so that they can be compared
  // with what was won.
  server.change((player) => {
    player.coins = 0;
    grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, 10)]);
  });
  const board = () => getBoardInfo(session, pickGameId, type);
  const seen: unknown[] = [];
  let [won, picks] = [0, 0];
  for (let done = 0; done < 2;) {
    // Read before the pick, because a pick that completes the board already moves the player to
    // the next one.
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
  // Either 5100 or 5110, depending on whether the 10 coins turned up before the 100 that end the
  // first board.
  expect(server.change(({ coins }) => coins)).toBe(won);
  expect(await board()).toMatchObject({ currentBoardId: 1, opened: [], cycleReward: { skuData: { amount: 5000 } } });
});

test('a pick that cannot be is refused and costs nothing', async () => {
  const { server, session, pickNext } = await enter();
  // Asks the server rather than the session's live game, so no message or pending read can blur
  // the count.
  const picks = async () => totalPicksAmount((await server.ask(PickGameServer.getPickGameProgressInfo, { type }))!);
  // The first board has windows 0 to 2, so these lie just outside on either side.
  for (const window of [3, -1])
    await expect(session.ask(pick, { pickGameId, type, window })).rejects.toThrow(`Window ${window} cannot be opened`);
  expect(await picks()).toBe(3);
  while ((await picks()) > 0) await pickNext();
  await expect(pickNext()).rejects.toThrow('no picks left');
});

test('a board that does not count its windows has one for each thing, and four at least', async () => {
  const { server, session } = await enter();
  const reward = { skuId: SkuId.COINS, skuData: { amount: 5 } };
  const opened = [{ window: 0, result: 'EMPTY', rewards: [] }];
  const counts: unknown[] = [];
  // One window is already open. Without rewards that makes 1 thing, raised to 4; with five rewards
  // it makes 6.
  for (const rewards of [[], Array.from({ length: 5 }, () => reward)]) {
    server.answer('pick-games/{pickGameId}/board', () => ({ pickGameId, currentBoardId: 1, rewards, opened }));
    counts.push((await getBoardInfo(session, pickGameId, type))?.windowsAmount);
  }
  expect(counts).toEqual([4, 6]);
});

test('a board that cannot be loaded is none', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { server, session } = await enter();
  // An id that is not a number fails the reading of the record, and `getBoardInfo` turns that
  // failure into undefined.
  server.answer('pick-games/{pickGameId}/board', () => ({ pickGameId: 'all' }));
  expect(await getBoardInfo(session, pickGameId, type)).toBeUndefined();
  errors.mockRestore();
});
