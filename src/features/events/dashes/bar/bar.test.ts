import { expect, test, vi } from 'vitest';
import { SceneNode } from '../../../../engine/nodes/node.ts';
import { isStranger, startGame } from '../../../../framework/testkit.ts';
import { skipTutorial } from '../../../../framework/tutorial/progress.ts';
import { clock } from '../../../../runtime/clock.ts';
import { Unreachable } from '../../../../runtime/server.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { coinsFor } from '../../../../stand-in/economy.ts';
import { LoggedIn } from '../../../../stand-in/events.ts';
import { amountOf, bundleOf, item } from '../../../../stand-in/inventory.ts';
import { asPaid, deliver, ordersOn } from '../../../../stand-in/sales.ts';
import { days, hours, minutes } from '../../../../stand-in/time.ts';
import { buy } from '../../../../store/api.ts';
import { currencyStandIn } from '../../../../store/balance/stand-in.ts';
import { bundlesStandIn } from '../../../../store/bundles/stand-in.ts';
import type { DashPointsMilestone, DashPointsReward, DashPointsState } from '../../../../store/dash-points/api.ts';
import { DashPointsServer } from '../../../../store/dash-points/server.ts';
import { dashPointsStandIn } from '../../../../store/dash-points/stand-in.ts';
import { paymentPageStandIn } from '../../../../store/pages/stand-in.ts';
import { buysFrom } from '../../../../store/testkit.ts';
import { heldBonuses } from '../../../../store/user-bonuses/stand-in.ts';
import { achievementsStandIn } from '../../../albums/achievements/stand-in.ts';
import { timeChallengesStandIn } from '../../time-challenges/stand-in.ts';
import arenaScenes from '../arena.scene.ts';
import { openArena } from '../arena.ts';
import cardScenes from '../cards.scene.ts';
import marketScenes from '../market/market.scene.ts';
import { dashMarket, openMarket, renewMarket } from '../market/market.ts';
import { DashMarketServer } from '../market/server.ts';
import { dashMarketStandIn } from '../market/stand-in.ts';
import { dashesModule } from '../module.ts';
import { momentumStandIn } from '../momentum/stand-in.ts';
import { dashes, passDays } from '../pass/stand-in.ts';
import { dashesPass } from '../server.ts';
import { dashesOf, dashesStandIn } from '../stand-in.ts';
import { superDashStandIn } from '../super/stand-in.ts';
import { serverInNewSeason } from '../testkit.ts';
import { tutorialType } from '../tutorial.ts';
import barScenes from './bar.scene.ts';
import { playUnlockAnimation } from './columns.ts';
import { nextPlace, type PremiumTrack, scrollItems, specialIn } from './items.ts';
// oxlint-disable-next-line import/no-unassigned-import -- sells the better tracks
import './stand-in.ts';

vi.mock('./columns.ts', async (original) => {
  const real = await original<typeof import('./columns.ts')>();
  return { ...real, playUnlockAnimation: vi.fn<typeof real.playUnlockAnimation>(real.playUnlockAnimation) };
});

vi.mock('../../../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

const prize = (change: Partial<DashPointsReward> = {}): DashPointsReward => ({
  bundleId: 'b',
  state: 'NOT_REACHED',
  isPromo: false,
  startsAt: 0,
  endsAt: Infinity,
  isMissed: false,
  ...change,
});
const stop = (pointsNeeded: number, change: Partial<DashPointsMilestone> = {}): DashPointsMilestone => ({
  milestoneIndex: 0,
  pointsNeeded,
  isReached: false,
  assetId: '',
  freeReward: prize(),
  ...change,
});
const waits = prize({ state: 'COLLECT_AVAILABLE' });
const limited = (pointsNeeded: number, change: Partial<DashPointsReward> = {}): DashPointsMilestone => {
  const { freeReward: _, ...milestone } = stop(pointsNeeded);
  return { ...milestone, premiumTimeLimitedReward: prize({ endsAt: clock.now() + hours(1), ...change }) };
};
const shown = (milestones: readonly DashPointsMilestone[], type: PremiumTrack = 'PAID') =>
  scrollItems({ milestones } as DashPointsState, type, [200]).map((one) =>
    [one.index, one.kind, one.id, one.isBeforeLast && 'before last', one.isLast && 'last', one.isSpecial && 'special']
      .filter(Boolean)
      .join(' '),
  );

test.each<[string, readonly DashPointsMilestone[], readonly string[]]>([
  ['that begins above 0 has a start', [stop(100), stop(200)], ['zero', '1 milestone 100 before last', '2 milestone 200 last special']],
  ['that begins at 0 needs none', [stop(0), stop(200)], ['milestone before last', '1 milestone 200 last special']],
  ['closes the gap of a prize that was missed', [stop(100), limited(150, { isMissed: true })], ['zero', '1 milestone 100 last']],
  [
    'counts no prize that is still to come',
    [stop(100), limited(150, { startsAt: clock.now() + hours(1) }), stop(200)],
    ['zero', '1 milestone 100 before last', '2 milestone 200 last special'],
  ],
  ['shows a limited prize in its time', [limited(150)], ['zero', '1 timeLimited 150 last']],
  [
    'keeps the usual prize beside one that only the other track has for a while',
    [{ ...stop(100, { premiumReward: prize(), premiumPlusTimeLimitedReward: prize() }), freeReward: undefined as never }],
    ['zero', '1 milestone 100 last'],
  ],
  [
    'shows the usual prize when the limited one of the same track is collected',
    [
      { ...limited(100, { state: 'COLLECTED' }), premiumReward: waits },
      { ...limited(150), premiumReward: prize() },
    ],
    ['zero', '1 milestone 100 before last', '2 timeLimited 150 last'],
  ],
  [
    'keeps the free prize beside one that is still to come',
    [{ ...limited(150, { startsAt: clock.now() + hours(1) }), freeReward: prize() }],
    ['zero', '1 milestone 150 last'],
  ],
])('a way %s', (_, milestones, columns) => expect(shown(milestones)).toEqual(columns));

test.each<[string, readonly DashPointsMilestone[], points: number, place: number]>([
  ['the prize that waits first', [stop(100), stop(200, { freeReward: waits }), stop(300, { premiumReward: waits })], 320, 2],
  ['a second free prize, too', [stop(100), stop(200, { freeReward: prize({ state: 'COLLECTED' }), extraFreeReward: waits })], 220, 2],
  ['one of the better track, too', [stop(100), stop(200, { premiumReward: waits })], 220, 2],
  ['the next milestone when all is collected', [stop(100), stop(200), stop(300)], 120, 2],
  ['nothing at the end', [stop(100)], 120, -1],
])('the bar goes on to %s', (_, milestones, points, place) =>
  expect(nextPlace(scrollItems({ milestones } as DashPointsState, 'PAID', []), points)).toBe(place),
);

test.each([
  ['[100,350]', [100, 350]],
  ['[]', []],
  ['40', [40]],
])('special milestones written as %s', (written, points) => expect(specialIn(written)).toEqual(points));

test('a better track is not sold in the last minutes of a season, and one that is paid late counts for the next', () => {
  const server = serverInNewSeason();
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 350)));
  const [order] = server.change((player) => ordersOn(player, 'DASH_MAX'));
  const { endsAt } = server.change((player) => dashes.mine(player).season);
  server.skip(endsAt - clock.now() - minutes(1));
  const onSale = server.change((player) => ordersOn(player, 'DASH_MAX').length);
  server.skip(minutes(2));
  server.change((player) => deliver(player, order!));
  const { purchasedType, season } = server.change((player) => dashes.mine(player));
  expect([onSale, purchasedType, season.startsAt]).toEqual([0, 'PAID', endsAt]);
});

test.each([
  { left: 3, points: 0, sold: 2 },
  { left: 1, points: 100, sold: 0 },
  { left: 1, points: 300, sold: 2 },
  { left: 0.1, points: 300, sold: 0 },
  { left: 0.6, points: 210, sold: 2 },
  { left: 0.6, points: 210, sold: 0, isDone: true },
  { left: 1.5, points: 210, sold: 2, isDone: true },
])(
  '$left days before the end, who has $points points is sold $sold better tracks, but none that can bring little (missions done: $isDone)',
  ({ left, points, sold, isDone = false }) => {
    const server = serverInNewSeason();
    const { endsAt } = server.change((player) => dashes.mine(player).season);
    server.skip(endsAt - clock.now() - days(left));
    const onSale = server.change((player) => {
      player.level = 30;
      dashes.addPoints(player, points);
      if (isDone) for (const mission of dashesOf(player).missions) mission.status = 'FINISHED';
      return ordersOn(player, 'DASH_MAX').length;
    });
    expect(onSale).toBe(sold);
  },
);

test('a last-chance offer that is paid after its season brings what it had promised, and nothing of the next season', () => {
  const server = serverInNewSeason();
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 350)));
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const { endsAt } = server.change((player) => dashes.mine(player).season);
  server.skip(endsAt - clock.now() - minutes(11));
  const [order] = server.change((player) => ordersOn(player, 'DASHES_SEASON_END'));
  server.skip(minutes(12));
  server.change((player) => dashes.mine(player)); // which settles the last season
  const before = gems();
  server.change((player) => (deliver(player, order!), deliver(player, order!)));
  const { purchasedType, season } = server.change((player) => dashes.mine(player));
  expect([gems() - before, purchasedType, season.startsAt]).toEqual([25 + 70, 'FREE', endsAt]);
});

test('a last-chance offer that was paid on two devices, and came after its season, is worth its money twice', () => {
  const server = serverInNewSeason();
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 350)));
  const { endsAt } = server.change((player) => dashes.mine(player).season);
  server.skip(endsAt - clock.now() - minutes(11));
  const [order] = server.change((player) => ordersOn(player, 'DASHES_SEASON_END'));
  server.skip(minutes(12));
  const [first, second] = server.change((player) => [1, 2].map(() => deliver(player, asPaid(player, order!))));
  expect([first, second]).toEqual([order!.items, [item(SkuId.COINS, coinsFor({ level: 30 }, order!.cost))]]);
});

test.each([
  ['FREE', 900],
  ['PAID', 900],
  ['FREE', 350],
] as const)(
  'in the last days, who has the track %s and %i points pays no small part of what the best one brings, nor more',
  (track, points) => {
    const server = serverInNewSeason();
    const level = 60;
    const { endsAt } = server.change((player) => dashes.mine(player).season);
    server.skip(endsAt - clock.now() - days(1));
    const [cost, worth] = server.change((player) => {
      player.level = level;
      dashes.addPoints(player, points - 1);
      expect(ordersOn(player, 'DASHES_SEASON_END')).toHaveLength(points > 350 ? 1 : 0);
      dashes.addPoints(player, 1);
      if (track === 'PAID') dashes.buy(player, 'PAID');
      for (const { points, bundle, state } of dashes.recordOf(player)!.milestones)
        if (state === 'COLLECT_AVAILABLE') dashes.collect(player, points, bundle);
      const [order] = ordersOn(player, 'DASHES_SEASON_END');
      const before = [player.coins, amountOf(player, SkuId.GEMS)] as const;
      deliver(player, order!);
      for (const { points, bundle } of dashes.recordOf(player)!.milestones) dashes.collect(player, points, bundle);
      return [order!.cost, (player.coins - before[0]) / coinsFor(player, 1) + (amountOf(player, SkuId.GEMS) - before[1]) / 50] as const;
    });
    expect(worth / cost).toBeGreaterThan(1);
    expect(worth / cost).toBeLessThan(12);
  },
);

test('who pays for both tracks at once gets what the better one costs less then in coins', () => {
  const server = serverInNewSeason();
  server.change((player) => {
    player.level = 30;
    dashes.addPoints(player, 350);
    const [plain, plus] = ordersOn(player, 'DASH_MAX');
    deliver(player, asPaid(player, plain!));
    expect(asPaid(player, plus!).items).toEqual([...plus!.items, item(SkuId.COINS, coinsFor(player, 10))]);
  });
});

test('who goes on to the best track is paid what waits on the other one', () => {
  const server = serverInNewSeason();
  server.change((player) => ((player.level = 30), dashes.buy(player, 'PAID'), dashes.addPoints(player, 40)));
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const before = gems();
  server.change((player) => (dashes.buy(player, 'PAID_PLUS'), dashes.buy(player, 'PAID')));
  expect([gems() - before, server.change((player) => dashes.mine(player).purchasedType)]).toEqual([15, 'PAID_PLUS']);
});

/** The rewards of the arena, as somebody with so many points sees them. */
async function openBar(points: number) {
  const server = serverInNewSeason(
    dashesStandIn,
    superDashStandIn,
    dashMarketStandIn,
    timeChallengesStandIn,
    momentumStandIn,
    achievementsStandIn,
    dashPointsStandIn,
    bundlesStandIn,
    currencyStandIn,
    paymentPageStandIn,
  );
  server.change((player) => ((player.level = 30), dashes.addPoints(player, points)));
  const game = await startGame([dashesModule], server, [...arenaScenes, ...cardScenes, ...barScenes, ...marketScenes]);
  await skipTutorial(game.session, tutorialType, 'Local');
  game.session.start((me) => openArena(me, 'REWARDS'));
  return { ...game, server };
}

test('a track that is bought while the bar is open opens its prizes, and each is paid once', async () => {
  const { server, tap, see } = await openBar(40);
  const [getMax, isMine] = [await see('getMaxBtn'), await see('maxIsYours')];
  const before = [getMax.visible, isMine.visible];
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  server.change((player) => dashes.buy(player, 'PAID_PLUS'));
  const had = gems();
  await tap('sceneDashBarRewards.object#collectPremiumBtn', 0);
  await expect.poll(gems).toBe(had + 25);
  server.change((player) => dashes.collect(player, 40, 'dashes_pass_2'));
  const lesserTrack = await see('sceneDashesArena@.object#PAID');
  expect([before, getMax.visible, isMine.visible, lesserTrack.visible, gems() - had]).toEqual([[true, false], false, true, false, 25]);
  expect(playUnlockAnimation).toHaveBeenCalled();
});

test('whoever buys the best track has it at once, also where the server tells nothing by itself', async () => {
  const { server, tap, see } = await openBar(350);
  vi.spyOn(server.pushed, 'emit').mockReturnValue();
  vi.mocked(buy).mockImplementation(buysFrom(server));
  await tap('getMaxBtn');
  await tap('buyBtnMoreOffers');
  await expect.poll(async () => (await see('maxIsYours')).visible).toBe(true);
});

test('a pass that ends over the open bar leads back to the missions, and its prizes are gone', async () => {
  const { server, session, tap, see, tappable } = await openBar(40);
  await see('sceneDashBarRewards.object#collectFreemiumBtn');
  server.answer(DashPointsServer.state.path, () => null); // the next season begins later
  await session.get(dashesPass).refresh();
  await tap('sceneGenericPopup@.object#leftBtn');
  const [missions, rewards] = [await see('missionsPage'), await see('rewardsPage')];
  expect([missions.visible, rewards.visible, tappable().some((name) => name.includes('collect'))]).toEqual([true, false, false]);
});

test('a limited prize whose time runs out over the open bar sells its track no longer', async () => {
  const { server, see } = await openBar(40);
  const buyTrack = await see('buyTrackBtn');
  const before = buyTrack.visible;
  server.skip(days(10));
  await expect.poll(() => [before, buyTrack.visible]).toEqual([true, false]);
});

test('a new season closes the market of the last one, also where it had been seen open', async () => {
  const server = serverInNewSeason(dashMarketStandIn, dashPointsStandIn, bundlesStandIn);
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 1000)));
  const { session } = await startGame([], server);
  const isOpen = () => session.get(dashMarket).value?.isOpen;
  await Promise.all([session.ask(dashesPass), session.ask(dashMarket)]);
  renewMarket(session);
  const before = isOpen();
  server.skip(days(passDays));
  await session.get(dashesPass).refresh();
  await expect.poll(() => [before, isOpen()]).toEqual([true, false]);
});

test('what the last points of a season could still buy on the market waits in the inbox', async () => {
  const server = serverInNewSeason(dashMarketStandIn, dashPointsStandIn);
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 900 + 7 * 20)));
  await server.ask(DashMarketServer.trade, { id: 2 });
  server.skip(days(passDays));
  await server.ask(DashMarketServer.market);
  const held = server.change((player) => heldBonuses(player, 'PROMOTION').flatMap(({ items }) => items));
  expect(held).toEqual(server.change((player) => bundleOf(player, 'dash_market_4')));
});

test('it waits there also for who has never looked at the market', () => {
  const server = serverInNewSeason(dashMarketStandIn);
  server.change((player) => (player.level = 30));
  server.raise(LoggedIn, undefined);
  server.change((player) => dashes.addPoints(player, 900 + 20));
  server.skip(days(passDays));
  server.raise(LoggedIn, undefined);
  const held = server.change((player) => heldBonuses(player, 'PROMOTION').flatMap(({ items }) => items));
  expect(held).toEqual(server.change((player) => bundleOf(player, 'dash_market_1')));
});

// Whose shelves change their order with each answer, others are tapped.
test.skipIf(isStranger('untidy'))('what the market has sold is theirs, although its answer gets lost', async () => {
  const { server, session, screen, tap, settle, tappable } = await openBar(1000);
  const { path } = DashMarketServer.trade;
  server.meanwhile(path, () => Promise.reject(new Unreachable(path)));
  session.start((me) => openMarket(me));
  await tap('buyBtn', 0);
  const isSold = () => screen.game.screen.all(SceneNode).some(({ id, state }) => id === 'shelf' && state === 'sold');
  await expect.poll(isSold).toBe(true);
  await settle();
  expect(tappable().filter((name) => name.includes('Error'))).toEqual([]);
});
