import { expect, test, vi } from 'vitest';
import type { ProgressNode } from '../../../engine/nodes/progress.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { widgetTile } from '../../../framework/widgets/tile.ts';
import { widgets } from '../../../framework/widgets/widget.ts';
import type { PickGameBoard } from '../../../minigames/pick-games/api.ts';
import { pickGamesStandIn } from '../../../minigames/pick-games/stand-in.ts';
import { range } from '../../../runtime/numbers.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { deliver, ordersOn } from '../../../stand-in/sales.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { takePool } from '../../in-machine/jackpots/progressive/pools.stand-in.ts';
import { jackpotAndWheelModule } from '../../in-machine/jackpots/wheel-game/module.ts';
import { JackpotAndWheelServer } from '../../in-machine/jackpots/wheel-game/server.ts';
import { jackpotAndWheelStandIn } from '../../in-machine/jackpots/wheel-game/stand-in.ts';
import { playsToReward } from '../kit/testkit.ts';
import { DoorsGame } from './api.ts';
import { tutorialType } from './board.ts';
import scenes from './doors.scene.ts';
import { doors, train } from './game.ts';
import { jackpotBar } from './jackpot-bar.ts';
import { boardAssetKey, updateRewardsPopupRewards, updateWindowsRewards, windowPlaces, withCabin } from './model.ts';
import { doorsGame } from './module.ts';
import { doorsRules } from './stand-in.ts';

/** The segment by which every server knows the game. */
const doorsSegment = 1336;
function newServer(given: (player: Player) => unknown): GameServer {
  const server = new GameServer(pickGamesStandIn, jackpotAndWheelStandIn, currencyStandIn);
  server.change((player) => {
    switchFor(player, { [doorsSegment]: true });
    given(player);
  });
  return server;
}
/** Nobody picks or leaves before the doors have shown who is on board. */
const canPick = async (see: Awaited<ReturnType<typeof startGame>>['see']) => {
  const close = await see('sceneGameBoard@.object#closeBtn');
  await expect.poll(() => close.enabled).toBe(true);
};
const closedIn = ({ windowsAmount, opened }: PickGameBoard) =>
  range(windowsAmount).filter((i) => !opened.some(({ window }) => window === i));

test('the train reaches its terminus, with a new page after each door, and pays what it has shown', async () => {
  const server = newServer((player) => grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, 200)]));
  for (let cabin = 1, last = false; !last; cabin++) {
    let at: PickGameBoard | undefined;
    const { rewardInfoList } = await playsToReward(server, {
      game: doors,
      give: () => {},
      move(board, random) {
        at = board;
        return [random.pick(closedIn(board))];
      },
      sees: ({ currentBoardId, opened, wheelMultiplier }) => [currentBoardId, opened.map(({ window }) => window).sort(), wheelMultiplier],
      isPaid: ({ outcome }) => outcome === 'BOARD_COMPLETED',
    });
    expect(at!.currentBoardId).toBe(cabin);
    expect(rewardInfoList.some(({ skuId }) => skuId === SkuId.MILESTONE_REWARD || skuId === SkuId.JACKPOT_AND_WHEEL)).toBe(true);
    if (at!.isLastBoard) expect(rewardInfoList[0]).toMatchObject({ skuId: at!.cycleReward!.skuId, skuData: at!.cycleReward!.skuData });
    last = at!.isLastBoard;
  }
});

test('a player opens doors until the jackpot wheel, plays it, and rolls on to the next cabin', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer((player) => {
    Object.assign(doorsRules.stateOf(player), { board: 2, opened: { 0: 1, 1: 2, 2: 3, 3: 4, 4: 5 }, extra: 3 });
    for (const type of ['MINOR', 'MAJOR'] as const) takePool(player, 1, type); // or the wheel may stop there, which is celebrated first
  });
  const { session, tap, see } = await startGame([doorsGame, jackpotAndWheelModule], server, scenes);
  await skipTutorial(session, tutorialType, 'Remote');
  const visit = session.ask(DoorsGame.openArena, { activationSource: 'TEST' });
  expect((await see('jackpotTxt')).text).toMatch(/^\d/);
  await canPick(see);
  await tap('window', 5);
  await tap('playBtn');
  await expect.poll(() => session.get(doors.board).value.currentBoardId).toBe(4);
  await tap('sceneGameBoard@.object#closeBtn');
  await visit;
  expect(session.get(train).value).toMatchObject({ freePicksAmount: 2, extraPicksAmount: 3 });
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
});

test('a lucky charm opens two more doors for free, and never that of the main prize', async () => {
  for (let charms = 0; charms < 5;) {
    const server = newServer((player) => Object.assign(doorsRules.stateOf(player), { board: 3, opened: { 0: 1 } }));
    const { session } = await startGame([], server);
    const before = closedIn(await session.ask(doors.board));
    const { realPickResult, outcome, totalPicksAmount } = await session.ask(doors.play, [before[0]]);
    if (realPickResult !== 'LUCKY_CHARM') continue;
    charms++;
    const { opened, rewards } = session.get(doors.board).value;
    expect([outcome, totalPicksAmount, opened.length]).toEqual(['SESSION_CONTINUED', 2, 4]);
    expect(rewards.some(({ skuId }) => skuId === SkuId.MILESTONE_REWARD)).toBe(true);
  }
});

test('without tickets every touch on the train leads to new ones', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = newServer((player) => Object.assign(doorsRules.stateOf(player), { free: 0 }));
  const { session, tap, see } = await startGame([doorsGame], server, scenes);
  await skipTutorial(session, tutorialType, 'Remote');
  void session.ask(DoorsGame.openArena, { activationSource: 'TEST' });
  await tap('fadeNode');
  await tap('sceneInactiveGame.object#closeBtn');
  server.change((player) => grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, 1)]));
  await canPick(see);
  await tap('window', 0);
  await expect.poll(() => session.get(doors.tokens).value?.extraTokenAmount).toBe(0);
});

test('a door that stays shut and a board that does not come are told to the player', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = newServer(() => {});
  const { session, tap, see } = await startGame([doorsGame], server, scenes);
  await skipTutorial(session, tutorialType, 'Remote');
  const open = () => session.ask(DoorsGame.openArena, { activationSource: 'TEST' });
  const lost = () => Promise.reject(new Unreachable());
  server.answer('pick-games/{pickGameId}/board', lost);
  const visit = open();
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await visit;

  server.answer('pick-games/{pickGameId}/board', () => ({ pickGameId: 7, currentBoardId: 1 }));
  server.answer('pick-games/{pickGameId}/pick', lost);
  const second = open();
  await canPick(see);
  await tap('window', 0);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await tap('sceneGameBoard@.object#closeBtn');
  await second;
  expect(server.calls.filter((path) => path === 'pick-games/{pickGameId}/pick')).toHaveLength(2);
});

test('a train that the operators take away says goodbye at the next door', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = newServer(() => {});
  const { session, tap, see, tappable } = await startGame([doorsGame], server, scenes);
  await skipTutorial(session, tutorialType, 'Remote');
  const visit = session.ask(DoorsGame.openArena, { activationSource: 'TEST' });
  await canPick(see);
  server.change((player) => switchFor(player, { [doorsSegment]: false }));
  await tap('window', 0);
  await tap('sceneSeasonOver.object#okBtn');
  await visit;
  expect(tappable()).toEqual([]);
});

test('a new train brings its own wheels, and nothing that was collected for the last one', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { session, screen, see } = await startGame(
    [jackpotAndWheelModule],
    newServer(() => {}),
    scenes,
  );
  const first = await session.ask(doors.board);
  const table = session.get(doors.board);
  const only = (gameConfigId?: string) =>
    table.set({ ...first, jackpotWheels: first.jackpotWheels.filter((wheel) => wheel.gameConfigId === gameConfigId) });
  only('regular');
  const bar = await jackpotBar(session, screen, screen);
  const jackpot = await see('jackpotTxt');
  const regular = jackpot.text;
  await bar.updateMultiplier(screen, 4);
  only();
  bar.updateAfterWheel();
  only('highRoller');
  bar.show(table.value);
  await expect.poll(() => jackpot.text).toMatch(/^\d/);
  expect(jackpot.text).not.toBe(regular);
  expect((await see('multiplierTxt')).text).toBe('');
});

test('the premium wheel can pay what its offer promises', async () => {
  const server = newServer(() => {});
  const promised = await server.ask(JackpotAndWheelServer.preview, { featureName: 'DOORS_GAME', gameConfigId: 'premium' });
  server.change((player) => void deliver(player, ordersOn(player, 'DOORS_PREMIUM_WHEEL')[0]!));
  const { game } = await server.ask(JackpotAndWheelServer.game, { gameGuid: '' });
  expect(promised?.maxCoinsWinAmount).toBe(game!.baseValue * Math.max(...game!.wedges.map(({ multiplicator }) => multiplicator)));
});

test('no bar promises a wheel where the feature of the wheels is off', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const { session, screen } = await startGame(
    [],
    newServer(() => {}),
    scenes,
  );
  const board = await session.ask(doors.board);
  const bar = await jackpotBar(session, screen, screen);
  bar.show(board);
  expect([board.jackpotWheels.length > 0, screen.visible, warn.mock.calls.filter((line) => /jaw/.test(String(line)))]).toEqual([
    true,
    false,
    [],
  ]);
});

test('multipliers multiply each other until the next wheel has been played', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { session, screen, see } = await startGame(
    [jackpotAndWheelModule],
    newServer(() => {}),
    scenes,
  );
  await session.ask(doors.board);
  const bar = await jackpotBar(session, screen, screen);
  const shown = async () => (await see('multiplierTxt')).text;
  for (const picked of [2, 3]) await bar.updateMultiplier(screen, picked);
  expect(await shown()).toBe('×6');
  bar.updateAfterWheel();
  expect(await shown()).toBe(''); // the next jackpot takes its place
  await bar.updateMultiplier(screen, 4);
  expect(await shown()).toBe('×4');
});

test('beside the reels the way to the next ticket only grows, and other runs are none of its business', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer(() => {});
  const { session, screen, say, see, settle } = await startGame([doorsGame], server, scenes);
  await expect.poll(() => session.get(widgets).value.map(({ type }) => type)).toEqual(['DOORS_GAME']);
  await widgetTile(session, session.get(widgets).value[0]!, screen);
  const bar = (await see('progressBar')) as unknown as ProgressNode;
  server.spin();
  server.spin();
  await expect.poll(() => bar.value).toBe(0.5);
  const progressed = (guid: string, progress: number) =>
    say('pick-games.progress', { packageId: 'x', laneId: 0, userState: JSON.stringify({ guid, progress }), goal: '{"target":4}' });
  progressed(session.get(train).value!.guid, 1);
  progressed('last week', 4);
  await settle();
  expect(bar.value).toBe(0.5);
  expect(errors.mock.calls.flat().join()).toContain('Wrong progress received!');
});

const coins = (amount: number) => skuOf(SkuId.COINS, amount);
const [milestone, wheel, multiplier, upgrade] = [
  SkuId.MILESTONE_REWARD,
  SkuId.JACKPOT_AND_WHEEL,
  SkuId.JACKPOT_AND_WHEEL_MULTIPLIER,
  SkuId.MILESTONE_UPGRADE,
].map((id) => skuOf(id)) as [ReturnType<typeof skuOf>, ReturnType<typeof skuOf>, ReturnType<typeof skuOf>, ReturnType<typeof skuOf>];

test.each<{ why: string; given: Parameters<typeof updateWindowsRewards>; laid: readonly unknown[] }>([
  {
    why: 'the main prize comes last, behind the empty windows',
    given: [[milestone, coins(1), wheel, coins(2), coins(3)], 8],
    laid: [coins(1), wheel, coins(2), coins(3), undefined, undefined, undefined, milestone],
  },
  {
    why: 'the reward of the cycle is shown elsewhere, but only once',
    given: [[milestone, coins(1), milestone], 2, { isLastBoard: true, cycleReward: milestone }],
    laid: [coins(1), milestone],
  },
  { why: 'more rewards than windows stay', given: [[coins(1), coins(2)], 1], laid: [coins(1), coins(2)] },
])('behind the windows: $why', ({ given, laid }) => expect(updateWindowsRewards(...given)).toEqual(laid));

test.each([
  [false, [coins(1)]],
  [true, [milestone, coins(1)]],
])('the popup lists no wheels and upgrades, and the main prize on the last board (%s) alone', (isLastBoard, listed) =>
  expect(updateRewardsPopupRewards([milestone, upgrade, wheel, coins(1), multiplier], isLastBoard)).toEqual(listed),
);

test('windows stand in two rows, and of an odd number the second is shifted', () => {
  const places = (count: number) => windowPlaces(count, { width: 400, height: 300 }, { width: 100, height: 100 }).map(({ x, y }) => [x, y]);
  expect(places(8).filter((_, i) => i % 4 === 0)).toEqual([
    [0, 50],
    [0, 150],
  ]);
  expect(places(6)[0]).toEqual([50, 50]);
  expect(places(5)).toEqual([
    [75, 50],
    [175, 50],
    [275, 50],
    [125, 150],
    [225, 150],
  ]);
});

test('the train stands still when its board is read anew, and begins a new row after the last cabin of one', () => {
  const at = (currentBoardId: number, currentActiveCabin: number, isLastActiveCabinInSubCycle = false) =>
    ({ currentBoardId, currentActiveCabin, isLastActiveCabinInSubCycle }) as PickGameBoard;
  const cabins = [withCabin(at(4, 3), at(4, 0)), withCabin(at(4, 3), at(5, 4)), withCabin(at(10, 9, true), at(11, 10))].map(
    ({ currentActiveCabin }) => currentActiveCabin,
  );
  expect(cabins).toEqual([3, 4, 0]);
});

test('the assets of the boards before and after have keys of their own', () => {
  const board = { pickGameId: 7, currentBoardId: 1 };
  expect([0, -1, 1].map((step) => boardAssetKey(board, step))).toEqual([
    'doorsgame_7_board_1',
    'doorsgame_7_board_0',
    'doorsgame_7_board_2',
  ]);
});
