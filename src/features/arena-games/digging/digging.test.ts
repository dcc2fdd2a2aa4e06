import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { endOf, switchFor } from '../../../stand-in/flags.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { lifecycleStandIn } from '../../shared/feature-lifecycle/stand-in.ts';
import { arenaGamesStandIn } from '../kit/stand-in.ts';
import { playsToReward } from '../kit/testkit.ts';
import { DiggingDog } from './api.ts';
import scenes from './arena.scene.ts';
import { hasCompletedItem, hasItem } from './model.ts';
import { diggingDog } from './module.ts';
import { digAt, digging, type DiggingCell } from './server.ts';
import { diggingRules, diggingStandIn } from './stand-in.ts';
import { nightCells } from './theme.ts';

/**
 * The indexes still to be dug: of 4 cells with number 1 opened, 0, 2 and 3 remain.
 */
const closed = (count: number, cells: readonly DiggingCell[]) => range(count).filter((cell) => !cells.some(({ index }) => index === cell));
/**
 * Sorted, so that two lists with the same cells match in whatever order they were opened.
 */
const seen = (cells: readonly DiggingCell[]) => cells.map(({ index, state }) => `${index}: ${state}`).sort();

test('the dog finds everything in all gardens, by day and by night, and each pays what it has shown', async () => {
  const server = new GameServer(arenaGamesStandIn, diggingStandIn);
  server.change((player) => switchFor(player, { DiggingDog: true }));
  // Five boards make one cycle, so only the last, garden 4, may bring cycle rewards.
  for (let garden = 0; garden < 5; garden++) {
    let promised = 0;
    const { boardCompletionRewards, boardCycleCompletionRewards } = await playsToReward(server, {
      game: digging,
      give: (player) => diggingRules.giveTokens(player, 30),
      move({ board, bonus, optionalTokens }, random) {
        // Noted before each move, so after the winning one it holds what the finished board had
        // promised, not the next board's reward.
        promised = board.reward;
        // An open night garden goes first, as the screen does it too. Otherwise a booster in stock
        // is used with a chance of 0.3, and a biscuit on a random closed mound if not.
        if (bonus) return digAt('BONUS', random.pick(closed(nightCells, bonus.cells)));
        const booster = optionalTokens.find(({ amount }) => amount > 0);
        if (booster && random.chance(0.3)) return digAt(booster.type);
        return digAt('TOKEN', random.pick(closed(board.columns * board.rows, board.cells)));
      },
      // Boosters and night digs cost no biscuits.
      price: ([kind]) => (kind === 'TOKEN' ? 1 : 0),
      sees: ({ board, bonus, detected, cycle }) => [cycle.currentBoard, seen(board.cells), bonus && seen(bonus.cells), detected],
      isPaid: ({ boardCompleted }) => boardCompleted,
    });
    expect(boardCompletionRewards[0]).toMatchObject(skuOf('1', promised));
    expect(boardCycleCompletionRewards.length > 0).toBe(garden === 4);
  }
});

test('who leaves the night garden comes back to it, and its treasure is paid', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(arenaGamesStandIn, diggingStandIn, lifecycleStandIn, currencyStandIn);
  server.change((player) => {
    switchFor(player, { DiggingDog: true });
    // Nine cells with the first already opened. The 35 lies at index 3, which is the cell tapped
    // below.
    diggingRules.stateOf(player).night = { cells: [31, 1, 1, 35, 1, 1, 1, 1, 1], opened: [0] };
  });
  const { session, tap } = await startGame([diggingDog], server, scenes);
  const visit = session.ask(DiggingDog.openArena);
  await tap('sceneBonusArena@.object#closeBtn');
  // The tap on a mound by day only leads back into the night garden. That is why the board is
  // expected to have no opened cells at the end.
  await tap('sceneDiggingDogArena@.object#cell_7'); // by day there is nothing to do until then
  await tap('sceneBonusArena@.object#cell_3');
  await tap('sceneBonusCompleteReward.object#collectBtn');
  await tap('sceneDiggingDogArena@.object#closeBtn');
  await visit;
  expect(session.get(digging.board).value.board.cells).toEqual([]);
  // Polled, because the shown balance may reach the server's amount only after the payment has
  // been played.
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
});

test('the treasure of a night garden that is still open when the season ends is paid by itself, once', () => {
  const server = new GameServer(arenaGamesStandIn);
  const coins = () => server.change((player) => player.coins);
  server.change((player) => {
    switchFor(player, { DiggingDog: true });
    diggingRules.stateOf(player).night = { cells: [31, 1, 1, 35, 1, 1, 1, 1, 1], opened: [0] };
  });
  const before = coins();
  // Moves the server's clock from now to exactly the end of the feature.
  server.skip(server.change((player) => endOf(player, 'DiggingDog')) - clock.now());
  // The first login pays the open treasure, and the second must add nothing: the gain stays at 15
  // usual bets, not 30.
  for (const _ of [1, 2]) server.raise(LoggedIn, undefined);
  expect(coins() - before).toBe(server.change((player) => 15 * usualBet(player)));
});

test('a detector that finds nothing new is not used up', async () => {
  const server = new GameServer(arenaGamesStandIn);
  const { session } = await startGame([], server);
  server.change((player) => {
    switchFor(player, { DiggingDog: true });
    diggingRules.stateOf(player).detectors = 9;
  });
  // Three plays find the five things and are charged; the remaining two find nothing and are free,
  // so 9 - 3 = 6 are left.
  for (let i = 0; i < 5; i++) await session.ask(digging.play, digAt('DETECTOR'));
  expect(server.change((player) => diggingRules.stateOf(player).detectors)).toBe(6); // two, two, and the last of five things
});

test('things of any kind have their tiles, in the order in which the server has them', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(arenaGamesStandIn, diggingStandIn, lifecycleStandIn, currencyStandIn);
  server.change((player) => switchFor(player, { DiggingDog: true }));
  // The first type, 25, has no picture of its own in the garden's art. The second item lacks type
  // and count, and must still get a tile, reading 0/3.
  server.answer('digging-dog/meta', () => ({ items: [{ type: 25, count: 1, goal: 4 }, { goal: 3 }] }));
  const { session, see } = await startGame([diggingDog], server, scenes);
  session.start(() => session.ask(DiggingDog.openArena));
  await expect.poll(async () => Promise.all([0, 1].map(async (tile) => (await see('itemTxt', tile)).text))).toEqual(['1/4', '0/3']);
  session.end();
});

// Both ends of the range are tested from either side: 10 and 30 belong to it, 9 and 31 do not.
test.each([
  [9, false],
  [10, true],
  [30, true],
  [31, false],
])('what the server numbers %i is a thing to collect: %s', (state, expected) => expect(hasItem({ state })).toBe(expected));

// Both conditions are needed: state 12 without rewards is a thing but completes nothing, and state
// 31 has rewards but is no thing to collect.
test('only the last thing of its kind completes it', () => {
  const rewards = [skuOf('1', 5)];
  expect([
    hasCompletedItem({ state: 12, rewards: [] }),
    hasCompletedItem({ state: 12, rewards }),
    hasCompletedItem({ state: 31, rewards }),
  ]).toEqual([false, true, false]);
});
