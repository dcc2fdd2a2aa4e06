import { afterEach, expect, test, vi } from 'vitest';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { clock } from '../../../runtime/clock.ts';
import { Life } from '../../../runtime/life.ts';
import { range } from '../../../runtime/numbers.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { endOf, switchFor } from '../../../stand-in/flags.ts';
import { amountOf, grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { paymentStandIn } from '../../../store/payments/stand-in.ts';
import { getCoinsAmount, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { lifecycleStandIn } from '../../shared/feature-lifecycle/stand-in.ts';
import { totalTokens } from '../kit/api.ts';
import { arenaGamesStandIn } from '../kit/stand-in.ts';
import { playsToReward } from '../kit/testkit.ts';
import { Towers, TowersOutlet } from './api.ts';
import {
  collectedPoints,
  completedMilestonesAmount,
  currentMilestoneReward,
  isCapturable,
  milestoneOf,
  totalPoints,
  tutorialBoardReward,
  tutorialMilestoneReward,
} from './model.ts';
import { towersModule } from './module.ts';
import { towerRewards, towers, type TowersMilestone } from './server.ts';
import { towersRules, towersStandIn } from './stand-in.ts';
import { cellsCount } from './theme.ts';
import drawn from './towers.scene.ts';
import { isResumed, playTutorial, tutorialCells } from './tutorial-script.ts';
import { tutorialType } from './tutorial.ts';

function newServer(given: (player: Player) => void = () => {}): GameServer {
  const server = new GameServer(arenaGamesStandIn, towersStandIn, lifecycleStandIn, currencyStandIn, paymentPageStandIn, paymentStandIn);
  server.change((player) => {
    switchFor(player, { Towers: true });
    given(player);
  });
  return server;
}
afterEach(() => void vi.useRealTimers());

test('meadows are filled by random moves, with a new page after each, and pay what they have shown', async () => {
  const server = newServer();
  for (let number = 1; number <= 3; number++) {
    let promised: unknown;
    const won = await playsToReward(server, {
      game: towers,
      give: (player) => towersRules.giveTokens(player, 40),
      move({ board }, random) {
        promised = board.boardCompletionRewards;
        return [random.pick(board.cells.filter(isCapturable))!.index];
      },
      sees: ({ board, milestones }) => [
        board.number,
        milestones,
        [...board.cells].map(({ index, state, floors }) => `${index} ${state} ${floors}`).sort(),
      ],
      isPaid: ({ boardCompleted }) => boardCompleted,
    });
    expect(won.boardCompletionRewards).toEqual(promised);
  }
});

test('a meadow whose last place a neighbour has taken is settled as soon as the player looks at it', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer((player) => {
    towersRules.stateOf(player).towers = range(cellsCount).map(() => ({ state: 'CAPTURED_BY_BOT_PINK', floors: 1 }));
  });
  const { session, tap, see } = await startGame([towersModule], server, drawn);
  await skipTutorial(session, tutorialType, 'Remote');
  const visit = session.ask(Towers.open);
  await see('sceneBoardWin.object#collectBtn');
  await tap('sceneBoardWin.object#collectBtn');
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
  await tap('sceneTowersArena@.object#closeBtn');
  await visit;
  expect(server.change((player) => towersRules.stateOf(player).number)).toBe(2);
});

test('a meadow that is full when the season ends is paid by itself, once', () => {
  const server = newServer((player) => {
    towersRules.stateOf(player).towers = range(cellsCount).map(() => ({ state: 'CAPTURED_BY_BOT_PINK', floors: 1 }));
  });
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const before = gems();
  server.skip(server.change((player) => endOf(player, 'Towers')) - clock.now());
  for (const _ of [1, 2]) server.raise(LoggedIn, undefined);
  expect(gems() - before).toBe(6);
});

test('the meadow beside the reels is that of the arena, and so are its flags', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer();
  const { session, screen, tap, see } = await startGame([towersModule], server, drawn);
  await skipTutorial(session, tutorialType, 'Remote');
  offer(session, TowersOutlet, screen);
  await tap('captureBtn');
  const states = () => server.change((player) => towersRules.stateOf(player).towers.map(({ state }) => state));
  await expect.poll(states).toContain('CAPTURED');
  await expect.poll(async () => (await see('sceneItem.object#capturedTxt')).text).toBe(`1/${cellsCount}`);
  session.start(() => session.ask(Towers.open));
  /** Seen in the order in which they are drawn. The neighbours go on building. */
  const differs = async () => {
    const shown = await Promise.all(range(cellsCount).map((row) => see('tower', row)));
    return [shown.map(({ state }) => state), states()].map((all) => all.sort().join()).join('\n');
  };
  await expect.poll(differs).toMatch(/^(.*)\n\1$/);
  const flags = async () => [(await see('sceneTowersArena@.object#tokensTxt')).text, (await see('sceneItem.object#tokensTxt')).text];
  await expect.poll(flags).toEqual(['5', '5']);
  session.end();
});

test('whoever has no flags left buys some', async () => {
  const server = newServer((player) => grant(player, [item(SkuId.GEMS, 50)]));
  const tokens = () => totalTokens(session.get(towers.tokens).value);
  const { session, tap } = await startGame([towersModule], server, drawn);
  await skipTutorial(session, tutorialType, 'Remote');
  await session.ask(towers.tokens);
  const before = tokens();
  session.start(() => session.ask(Towers.open));
  await tap('sceneTowersArena@.object#offerBtn');
  await tap('sceneOffer@.object#buyBtn');
  await tap('scenePaymentResultPopup@.object#okBtn');
  await expect.poll(tokens).toBe(before + 8);
});

test('a milestone that a move reaches is paid out, though the answer tells only how far its track has got', async () => {
  const server = newServer((player) => Object.assign(towersRules.stateOf(player), { points: { LEVEL: 4, SNATCH: 0 } }));
  const { session } = await startGame([], server);
  const { milestones } = await session.ask(towers.board);
  await session.ask(towers.tokens);
  const result = await session.ask(towers.play, [3]);
  expect(result.milestoneRewards).toEqual(milestoneOf(milestones, 'LEVEL')!.milestoneInfos[0]!.rewards);
  const tower = { index: 3, state: 'CAPTURED', floors: 1 };
  expect([result.cells[0], session.get(towers.board).value.board.cells.find(({ index }) => index === 3)]).toMatchObject([tower, tower]);
});

test('a server with other words for its places has none of them left out, nor what they pay', async () => {
  const server = newServer();
  const states = ['EMPTY', 'CAPTURED_BY_PLAYER', 'CAPTURED_BY_BOT_PINK'];
  server.answer('feature-games/{featureGameId}/board-state', () => ({
    board: { cells: states.map((state, index) => ({ index, state })) },
  }));
  server.answer('feature-games/{featureGameId}/play', () => ({
    cells: [
      { index: 0, state: 'CAPTURED_BY_PLAYER', rewards: [skuOf(SkuId.COINS, 500)] },
      { index: 1, state: 'CAPTURED_BY_BOT_GREEN' },
    ],
  }));
  const { session } = await startGame([], server);
  const { board } = await session.ask(towers.board);
  const result = await session.ask(towers.play, [0]);
  expect([board.cells.map(isCapturable), getCoinsAmount(towerRewards(result)), result.cells.map(({ state }) => state)]).toEqual([
    [true, false, true],
    500,
    ['CAPTURED', 'CAPTURED_BY_BOT_GREEN'],
  ]);
});

test('the tutorial captures by a script, and the neighbours follow after their time', async () => {
  vi.useFakeTimers();
  const told: string[] = [];
  const life = new Life();
  const start = Date.now();
  const tell = (what: string) => void told.push(`${Date.now() - start} ${what}`);
  void playTutorial(life, 3, {
    begins: () => {},
    show: async (step) => tell(`step ${step}`),
    play: async (cell) => tell(`plays ${cell}`),
    capture: (cell, state) => tell(`${state.slice('CAPTURED_BY_BOT_'.length)} ${cell}`),
    complete: async () => {},
  });
  await vi.advanceTimersByTimeAsync(4000);
  expect(told.slice(0, 13)).toEqual([
    '0 step 3',
    '0 plays 4',
    '600 GREEN 2',
    '1200 PINK 5',
    '1500 step 4',
    '1500 plays 6',
    '1500 step 5',
    '1500 plays 8',
    '2000 PINK 7',
    '2500 GREEN 0',
    '3000 PINK 10',
    '3500 PINK 9',
    '4000 step 6',
  ]);
  life.end();
});

test('whoever has left the tutorial at its eighth step goes on with the ninth', async () => {
  const told: string[] = [];
  const life = new Life();
  await playTutorial(life, 8, {
    begins: () => {},
    show: async (step) => void told.push(`step ${step}`),
    play: async () => {},
    capture: () => {},
    complete: async (step) => void told.push(`done ${step}`),
  });
  expect(told).toEqual(['done 8', 'step 9', 'step 10']); // the end counts when the reward is paid
  expect([-1, 0, 9, 10].map(isResumed)).toEqual([false, true, true, false]);
  expect(tutorialCells(10).filter(({ state }) => state === 'FREE')).toEqual([]);
});

test('milestones count what lies behind the player', () => {
  const coins = (amount: number) => skuOf(SkuId.COINS, amount);
  const milestoneInfos = [10, 20, 30].map((targetPoints, milestoneIndex) => ({
    milestoneIndex,
    targetPoints,
    rewards: [coins(targetPoints)],
  }));
  const facts = [1, 3].map((milestoneIndex) => {
    const one: TowersMilestone = { type: 'LEVEL', currentPoints: 5, milestoneIndex, milestoneInfos };
    return [totalPoints(one), collectedPoints(one), completedMilestonesAmount(one), currentMilestoneReward(one)];
  });
  expect(facts).toEqual([
    [60, 15, 1, coins(20)],
    [60, 65, 3, undefined],
  ]);
  expect([tutorialBoardReward([coins(1)]), tutorialMilestoneReward([coins(1)])]).toEqual([coins(1), undefined]);
});
