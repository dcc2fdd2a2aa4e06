import { expect, test, vi } from 'vitest';
import { IFeatureProvider, startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { arenaRewardsModule } from '../../../lobby/arena-rewards/module.ts';
import { ArenaRewardsServer } from '../../../lobby/arena-rewards/server.ts';
import { arenaRewardsStandIn } from '../../../lobby/arena-rewards/stand-in.ts';
import { IDeepLinks } from '../../../net/device.ts';
import { IGameSession } from '../../../net/session.ts';
import { clock } from '../../../runtime/clock.ts';
import { provide } from '../../../runtime/inject.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { Signal } from '../../../runtime/signal.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { type Order, ordersOn } from '../../../stand-in/sales.ts';
import { days } from '../../../stand-in/time.ts';
import { getCoinsAmount, getSkuAmount, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { Clans } from '../clans/api.ts';
import { clans, enter, exit } from '../clans/clans.stand-in.ts';
import { clansModule } from '../clans/module.ts';
import navigation from '../clans/navigation.scene.ts';
import { clanChestsStandIn, clansStandIn, clansStandIn2 } from '../clans/stand-in.ts';
import { joinStoryClan, memberWith } from '../clans/story-clan.stand-in.ts';
import { hasNewMissions } from '../clans/unread.ts';
import { ClanDash } from './api.ts';
import { slotLook } from './bar.ts';
import scenes from './dash.scene.ts';
import { clanPoints, dashOf, earnBadges, eligibleFrom, timing } from './dash.stand-in.ts';
import { withIds } from './id-text.ts';
import {
  allRewardTypes,
  buildClanRank,
  type ClanDashBarInfoState,
  lockedBonusMissionId,
  noBar,
  passItems,
  sortedMissionsByCompletion,
} from './model.ts';
import { clanDashModule } from './module.ts';
import { inRows } from './premium.ts';
import { type ClanDashMission, ClanDashServer } from './server.ts';
import { readSettings } from './settings.ts';
import { decorateClanDashBadgesSku } from './sku-helper.ts';
import { clanDashStandIn } from './stand-in.ts';
import { barState, missionsState, rewardsState, updateMainStates } from './state.ts';

const milestone = (number: number, points: number) => ({ milestone: number, points, rewards: [] });

test.each([
  { why: 'the premium track is not bought', type: 'PREMIUM', rewardId: 'a', isPremium: false, look: 'locked' },
  { why: 'it is collected', type: 'FREE', rewardId: 'gone', look: 'collected' },
  { why: 'it waits', type: 'FREE', rewardId: 'a', look: 'ready' },
  { why: 'nobody has told whether it waits', type: 'FREE', rewardId: 'a', isKnown: false, look: 'notReady' },
  { why: 'the clan is not there yet', type: 'FREE', rewardId: '', isReached: false, look: 'notReady' },
  { why: 'the player has no part in it', type: 'FREE', rewardId: '', look: 'disabled' },
])('a prize is $look when $why', ({ type, rewardId, isPremium = true, isReached = true, isKnown = true, look }) => {
  const item = { barState: { ...noBar, isPremiumPurchased: isPremium }, isCurrentMilestoneReached: isReached };
  expect(slotLook({ type, rewardId }, item, (id) => (isKnown ? id === 'a' : undefined))).toBe(look);
});

test('the bar runs from milestone to milestone, also between two at the same points', () => {
  const bar: ClanDashBarInfoState = {
    ...noBar,
    points: 150,
    milestones: [milestone(0, 0), milestone(1, 100), milestone(2, 100), milestone(3, 200)],
  };
  const seen = passItems(bar).map(({ wayHere, wayOn, isNextMilestoneReached, isLastMilestone, pointsToCurrentMilestone }) => [
    wayHere,
    wayOn,
    isNextMilestoneReached,
    isLastMilestone,
    pointsToCurrentMilestone,
  ]);
  expect(seen).toEqual([
    [1, 1, true, false, 0],
    [1, 1, true, false, 0],
    [1, 0.5, false, false, 0],
    [0.5, 0, false, true, 50],
  ]);
});

test('whole ids are remembered, and the oldest make room for new ones', () => {
  expect([withIds('112,', ['12', '112']), withIds('1111,2222,', ['3333'], 11), withIds('1111,', [], 3)]).toEqual([
    '112,12,',
    '2222,3333,',
    '',
  ]);
});

test('what is nearly done comes first, then what waits, then what is done', () => {
  const mission = (id: string, progress: number) => ({ id, progress, goal: 10, type: 'REGULAR' }) as ClanDashMission;
  const missions = [mission('done', 10), mission(lockedBonusMissionId, 0), mission('begun', 2), mission('nearly', 9)];
  expect(sortedMissionsByCompletion({ missions, endTs: 0 }).map(({ id }) => id)).toEqual(['nearly', 'begun', lockedBonusMissionId, 'done']);
});

test.each([
  { answer: { maxRankId: 9, currentRankId: 3 }, shows: 3, why: 'as it says' },
  { answer: { maxRankId: 9 }, shows: 0, why: 'the first one, whose 0 was left out' },
  { answer: {}, shows: undefined, why: 'the clan has no rank' },
])('of the rank $answer the clan shows $shows: $why', ({ answer, shows }) => {
  const rank = { maxRankId: -1, currentRankId: undefined, isCompleted: false, endTs: 0, ...answer };
  expect(buildClanRank(rank)?.currentRankId).toBe(shows);
});

test('badges stand before the other items, once, and premium prizes in rows of five', () => {
  const [coins, badges] = [skuOf(SkuId.COINS, 5), skuOf(SkuId.CLAN_DASH_BADGES, 7)];
  const ids = (skus: readonly { skuId: string }[]) => skus.map(({ skuId }) => skuId);
  expect(ids(decorateClanDashBadgesSku([coins], 7))).toEqual([SkuId.CLAN_DASH_BADGES, SkuId.COINS]);
  expect([decorateClanDashBadgesSku([coins, badges], 7), decorateClanDashBadgesSku([coins], 0)]).toEqual([[coins, badges], [coins]]);
  expect(inRows(Array.from({ length: 11 })).map(({ length }) => length)).toEqual([5, 5, 1]);
});

const world = () => new GameServer(clansStandIn, clansStandIn2, clanChestsStandIn, clanDashStandIn, arenaRewardsStandIn);
const member = (server: GameServer, badges = 0) =>
  server.change((player) => {
    player.level = 100;
    memberWith(0)(player);
    if (badges) earnBadges(player, badges);
    return clans.of(player)!.id;
  });

test('the clan keeps the badges of who leaves it, and they have their part in what it has reached', async () => {
  const ann = world();
  const clanId = member(ann, eligibleFrom);
  const pointsNow = () => ann.change((player) => clanPoints(clans.find(clanId)!, dashOf(player).season));
  const before = pointsNow();
  ann.change((player) => exit(clans.find(clanId)!, player));
  expect(pointsNow()).toBeGreaterThanOrEqual(before);
  ann.skip(days(timing.days));
  ann.change(dashOf);
  const { rewards } = await ann.ask(ArenaRewardsServer.active, { types: [...allRewardTypes] });
  expect(rewards).not.toEqual([]);
});

test('a race stays as it has ended, whoever comes to the clan before its members look', async () => {
  const prizes = async (newcomers: number) => {
    const ann = world();
    ann.change((player) => {
      joinStoryClan(player, 'Copper Kettle');
      earnBadges(player, eligibleFrom);
    });
    ann.skip(days(timing.days));
    ann.change((player) => clans.newcomers(newcomers).forEach((one) => enter(clans.of(player)!, one)));
    ann.change(dashOf);
    const { rewards } = await ann.ask(ArenaRewardsServer.active, { types: [...allRewardTypes] });
    clock.skipped = 0;
    return rewards.map((one) => one.rewards);
  };
  expect(await prizes(12)).toEqual(await prizes(0));
});

test('what waits on the bar grows with the player, as it is shown there', async () => {
  const server = world();
  const clanId = member(server, eligibleFrom);
  server.change((player) => void (player.level = 20));
  const before = await server.ask(ClanDashServer.bar, { clanId });
  server.change((player) => void (player.level = 120));
  const { milestones } = await server.ask(ClanDashServer.bar, { clanId });
  expect(milestones[0]).not.toEqual(before.milestones[0]);
  const { rewardId, rewards: shown } = milestones[0]!.rewards[0]!;
  const { rewards } = await server.ask(ArenaRewardsServer.active, { types: [...allRewardTypes] });
  expect(rewards.find((one) => one.rewardId === rewardId)!.rewards).toEqual(shown);
});

test('members of one clan row for one bar; who has done too little gets nothing of it', async () => {
  const ann = world();
  const bo = new GameServer(ann);
  const clanId = member(ann, eligibleFrom);
  bo.change((player) => void enter(clans.find(clanId)!, player));
  const [hers, his] = [await ann.ask(ClanDashServer.bar, { clanId }), await bo.ask(ClanDashServer.bar, { clanId })];
  expect(hers.points).toBe(his.points);
  const granted = ({ milestones }: typeof hers) => milestones.some(({ rewards }) => rewards.some(({ rewardId }) => rewardId !== ''));
  expect([granted(hers), granted(his), his.pointsToEligibility]).toEqual([true, false, eligibleFrom]);
  expect(ann.pushes.filter(({ type }) => type === 'clans-bar.user-reached-eligibility-for-reward')).toHaveLength(1);
  ann.change((player) => earnBadges(player, 5));
  expect((await bo.ask(ClanDashServer.bar, { clanId })).points).toBe(his.points + 5);
});

test.each([20, 60, 120])('on level %i the golden prizes are worth more than they cost, but not ten times as much', async (level) => {
  const server = world();
  const clanId = member(server);
  server.change((player) => void (player.level = level));
  const { milestones } = await server.ask(ClanDashServer.bar, { clanId });
  const golden = milestones.flatMap(({ rewards }) => rewards.flatMap((one) => (one.type === 'PREMIUM' ? one.rewards : [])));
  const [{ cost }] = server.change((player) => ordersOn(player, 'CLAN_DASH_PREMIUM')) as [Order];
  const worth = getCoinsAmount(golden) / coinsFor({ level }, 1) + getSkuAmount(golden, SkuId.GEMS) / 50;
  expect(worth / cost).toBeGreaterThan(2);
  expect(worth / cost).toBeLessThan(10);
});

async function visit(server: GameServer) {
  const userId = String(server.row.id);
  const game = await startGame([arenaRewardsModule], server, [...navigation, ...scenes]);
  game.session.scope.add(
    provide(IGameSession, () => ({ userId }) as IGameSession),
    provide(IDeepLinks, () => new Signal<string>()),
  );
  vi.spyOn(game.session.get(IFeatureProvider), 'isSegmentIdEnabled').mockImplementation((one) => one !== segments.CLAN_UPDATE_VERSION);
  await startModule(game.session, clansModule);
  await startModule(game.session, clanDashModule);
  return game;
}

test('a finished mission hands out its prize once, though the server tells of it twice', async () => {
  const server = world();
  const clanId = member(server);
  const { session, tap, settle } = await visit(server);
  await updateMainStates(session);
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  server.change((player) => void (dashOf(player).missions[0]!.progress = 49));
  await missionsState.update(session);
  server.spin();
  session.publish(ClanDash.missionCompleted, { missionId: 'twice', missionType: 'REGULAR' });
  await tap('okBtn');
  await expect.poll(() => session.get(rewardsState).value.for('regularMission')).toEqual([]);
  const paid = coins() - before;
  await settle();
  expect([paid > 0, coins() - before]).toEqual([true, paid]);
  expect((await server.ask(ClanDashServer.missions, { clanId })).missions[0]!.progress).toBe(50);
});

test('who has left the clan gets in the lobby what they had earned there', async () => {
  const server = world();
  const clanId = member(server);
  server.change((player) => void (dashOf(player).missions[0]!.progress = 49));
  server.spin();
  server.change((player) => exit(clans.find(clanId)!, player));
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  const complaints = vi.spyOn(console, 'error');
  const { tap, settle } = await visit(server);
  await tap('okBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  await settle();
  expect(complaints.mock.calls).toEqual([]); // nobody has asked for the dash of a clan that is not theirs
});

test('an answer that comes late does not turn the points back', async () => {
  const server = world();
  const clanId = member(server);
  const { session } = await visit(server);
  const [old, fresh] = await Promise.all([server.ask(ClanDashServer.bar, { clanId }), server.ask(ClanDashServer.bar, { clanId })]);
  const waiting: ((answer: unknown) => void)[] = [];
  server.answer(ClanDashServer.bar.path, () => new Promise((done) => waiting.push(done)));
  const first = barState.update(session);
  await expect.poll(() => waiting.length).toBeGreaterThan(0);
  server.answer(ClanDashServer.bar.path, () => ({ ...fresh, points: 500 }));
  await barState.update(session);
  for (const answer of waiting) answer({ ...old, points: 100 });
  await first;
  expect(session.get(barState).value.points).toBe(500);
});

test('a dash that ends over its open page says so, and leads back to the clan with all that was earned', async () => {
  const server = world();
  member(server, eligibleFrom);
  const { session, tap, see } = await visit(server);
  session.publish(Clans.openPage, { page: 'Rewards', activationSource: 'test' });
  await see('passBar');
  server.change((player) => earnBadges(player, 30));
  server.skip(days(timing.days));
  await tap('sceneInfoPopup@.object#okBtn');
  await tap('okBtn');
  expect((await see('usersTxt')).text).toBe('clans_members');
});

test('between two races the page says so and sells nothing; one that was lost can be tried again', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = world();
  const clanId = member(server);
  const race = await server.ask(ClanDashServer.bar, { clanId });
  const [bar, rewards] = [ClanDashServer.bar.path, ArenaRewardsServer.active.path];
  const open = async () => {
    const game = await visit(server);
    game.session.publish(Clans.openPage, { page: 'Rewards', activationSource: 'test' });
    const line = await game.see('noRaceTxt');
    await expect.poll(() => line.text).not.toBe('');
    await game.settle();
    return { ...game, line, buttons: () => game.tappable().flatMap((name) => /(premiumBtn|retryBtn)$/.exec(name)?.[1] ?? []) };
  };
  server.answer(bar, () => ({}));
  const between = await open();
  expect([between.line.text, between.buttons()]).toEqual(['clan_dash_next', []]);
  between.session.end();

  for (const path of [bar, rewards]) server.answer(path, () => Promise.reject(new Unreachable()));
  const lost = await open();
  expect([lost.line.text, lost.buttons()]).toEqual(['clan_dash_lost', ['retryBtn']]);
  server.answer(bar, () => race);
  server.answer(rewards, () => ({ rewards: [] }));
  await lost.tap('retryBtn');
  await expect.poll(lost.buttons).toEqual(['premiumBtn']);
});

test('what the operators have set counts, whatever else they have written beside it', () => {
  vi.spyOn(console, 'info').mockReturnValue();
  const { triggerArenaOnMilestonesReached: milestones, ...others } = readSettings({
    triggerArenaOnMilestonesReached: [2, 4],
    triggerAlmostThereBadgesAmount: true,
    tabTooltipProgressPercent: 30,
  });
  expect([milestones, others.triggerAlmostThereBadgesAmount, others.tabTooltipProgressPercent]).toEqual([[2, 4], 20, 30]);
});

test('the clan no longer calls for new missions that have gone unseen', async () => {
  const server = world();
  member(server);
  const { session } = await visit(server);
  const calls: boolean[] = [];
  session.get(hasNewMissions).watch(session, (isCalling) => calls.push(isCalling));
  await missionsState.update(session);
  server.answer(ClanDashServer.missions.path, () => ({}));
  await missionsState.update(session);
  expect(calls.slice(-2)).toEqual([true, false]);
});

test('who leaves while the clan is asked for has ended, and nothing has failed', async () => {
  const server = world();
  member(server);
  const { session, settle } = await visit(server);
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  errors.mockClear();
  session.start(() => barState.load(session));
  await Promise.resolve();
  session.end();
  await settle();
  expect(errors.mock.calls.filter(([line]) => String(line).includes('could not be read'))).toEqual([]);
});
