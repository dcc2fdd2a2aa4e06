import { expect, test, vi } from 'vitest';
import { IFeatureProvider } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { Refused } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { LoggedIn, TimePassed } from '../../../stand-in/events.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { deliver, ordersOn } from '../../../stand-in/sales.ts';
import { days, minutes, seasonAt } from '../../../stand-in/time.ts';
import { getAllowedSkuIds, type Sku } from '../../../store/rewards/api.ts';
import { heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { profileModule } from '../../social/profile/module.ts';
import { profileStandIn } from '../../social/profile/stand-in.ts';
import { ClanWall } from '../wall/api.ts';
import { Clans, collectChestsCycleRewards, isCurrentUserInClan } from './api.ts';
import { clans, cycleTiming, exit, pointsOf } from './clans.stand-in.ts';
import { clanPointsModule, clansModule } from './module.ts';
import { ClanListModel, ClanModel, ClanUserListModel, UserClanStatusesModel } from './records.ts';
import {
  CHEST_REWARD_COLLECTION_FALLBACK,
  ClanChestsCycleFinished,
  ClanChestsServer,
  clanErrors,
  type ClanProfile,
  ClansServer,
  ClansServer2,
} from './server.ts';
import { getClanInfoList, getClanModel, getClanUserList, getUserClanStatuses, leaveClan, refreshUserClanStatuses } from './service.ts';
import { clanChestsStandIn, clanPointsStandIn, clansStandIn, clansStandIn2 } from './stand-in.ts';

const grown = (server: GameServer, level = 50) => (server.change((player) => void (player.level = level)), server);
const world = () => grown(new GameServer(clansStandIn, clansStandIn2, clanPointsStandIn, clanChestsStandIn, profileStandIn));
const friendIn = (server: GameServer) => grown(new GameServer(server));
const profile = (name: string, more: Partial<ClanProfile> = {}): ClanProfile => ({
  name,
  description: 'Come in',
  avatarId: '3',
  type: 'PUBLIC',
  minTierToJoin: 0,
  ...more,
});
const codeOf = (work: Promise<unknown>) =>
  work.then(
    () => 'done',
    ({ code }) => Object.entries(clanErrors).find(([, known]) => known === code)?.[0] ?? code,
  );

test('who has founded a clan leads it: others ask, members may not lead, and who is thrown out hears it', async () => {
  const ann = world();
  const [bo, cy] = [friendIn(ann), friendIn(ann)];
  const { clanId } = await ann.ask(ClansServer.create, profile(' The\u202e  <b>Owls</b> ', { type: 'PRIVATE' }));
  const [boId, cyId] = [bo, cy].map(({ row }) => ({ userId: String(row.id) })) as [{ userId: string }, { userId: string }];

  for (const guest of [bo, cy]) await guest.ask(ClansServer.join, { clanId });
  expect(await bo.ask(ClansServer.statuses)).toEqual({ statuses: [{ clanId, status: 'REQUESTED', userRole: 'GUEST' }] });
  expect(await codeOf(bo.ask(ClansServer2.confirm, cyId))).toBe('NOT_IN_CLAN');
  await ann.ask(ClansServer2.confirm, boId);
  await ann.ask(ClansServer2.reject, cyId);
  expect([
    await codeOf(bo.ask(ClansServer.kickOut, { userId: String(ann.row.id) })),
    await codeOf(bo.ask(ClansServer.update, profile('Mine'))),
    await codeOf(ann.ask(ClansServer.kickOut, boId)),
  ]).toEqual(['NOT_ALLOWED', 'NOT_ALLOWED', 'done']);
  const heard = (server: GameServer) => server.pushes.map(({ payload }) => (payload as { reason: string }).reason);
  expect([heard(bo), heard(cy)]).toEqual([['ACCEPTED', 'KICKED_OUT'], ['REJECTED']]);
  expect((await ann.ask(ClansServer.clan, { clanId }))!.name).toBe('The <b>Owls</b>');
});

test('who waits to be let in hears it when the clan closes', async () => {
  const ann = world();
  const { clanId } = await ann.ask(ClansServer.create, profile('Owls', { type: 'PRIVATE' }));
  const bo = friendIn(ann);
  await bo.ask(ClansServer.join, { clanId });
  await ann.ask(ClansServer.leave);
  expect(bo.pushes.map(({ payload }) => payload)).toMatchObject([{ clanName: 'Owls', reason: 'CLOSED' }]);
});

test.each([
  { clan: 'Silver Tides', says: 'CLAN_IS_FULL' },
  { clan: 'Tea & Thunder', says: 'CLAN_IS_CLOSED' },
  { clan: 'Velvet Foxes', says: 'LEVEL_IS_TOO_LOW' },
  { clan: 'Coral Castle', says: 'TIER_IS_TOO_LOW' },
  { clan: 'Night Owls', says: 'done' },
  { clan: 'Atlantis', says: 'CLAN_IS_GONE' },
])('who wants to join $clan hears: $says', async ({ clan, says }) => {
  const server = world();
  const { clansIds } = await server.ask(ClansServer.find, { name: clan, offset: 0 });
  expect(await codeOf(server.ask(ClansServer.join, { clanId: clansIds[0] ?? 'none' }))).toBe(says);
});

test('residents keep a new clan company, let players in whom they like, and never crowd them out', async () => {
  const server = world();
  const { clanId } = await server.ask(ClansServer.create, profile('Night Shift'));
  server.skip(minutes(60));
  const { members } = await server.ask(ClansServer.members, { clanId });
  expect(members!.length).toBeGreaterThan(5);
  expect(members!.find(({ role }) => role === 'ADMIN')?.userId).toBe(String(server.row.id));

  const lanterns = (await server.ask(ClansServer.find, { name: 'lantern', offset: 0 })).clansIds[0]!;
  const guest = friendIn(server);
  await guest.ask(ClansServer.join, { clanId: lanterns });
  server.skip(minutes(1));
  const { statuses } = await guest.ask(ClansServer.statuses);
  expect(['JOINED', undefined]).toContain(statuses[0]?.status);
});

test('the list of clans counts those who came meanwhile, as the clan itself does', async () => {
  const server = world();
  const { clansIds } = await server.ask(ClansServer.find, { name: '', offset: 0 });
  const before = await server.ask(ClansServer.clans, { clanIds: clansIds });
  server.skip(days(2));
  const listed = await server.ask(ClansServer.clans, { clanIds: clansIds });
  expect(listed).not.toEqual(before);
  expect(await Promise.all(clansIds.map((clanId) => server.ask(ClansServer.clan, { clanId })))).toEqual(listed);
});

async function play() {
  const server = world();
  const { session } = await startGame([clansModule, clanPointsModule, profileModule], server);
  return { server, session };
}

test('others learn of the clan that the player is in, and its points are worth something only there', async () => {
  const { server, session } = await play();
  const rewards = () => getAllowedSkuIds(session, [SkuId.COINS, SkuId.CLAN_POINTS]);
  expect([await session.ask(Clans.currentClanId), await rewards()]).toEqual(['', [SkuId.COINS]]);

  const heard: boolean[] = [];
  session.on(Clans.statusesChanged, ({ statuses }) => void heard.push(statuses.statuses.length > 0));
  const { clanId } = await session.ask(ClansServer.create, profile('The Owls'));
  await refreshUserClanStatuses(session);
  const { clanMembers, ...info } = await session.ask(Clans.currentClanInfo);
  expect(info).toMatchObject({ clanId, clanInfoLogo: { id: '3' } });
  expect(clanMembers).toMatchObject([{ userId: String(server.row.id), userAvatar: expect.stringContaining('avatars') }]);
  expect([await session.ask(Clans.getClanInfo), await rewards()]).toMatchObject([{ name: 'The Owls' }, [SkuId.COINS, SkuId.CLAN_POINTS]]);

  await leaveClan(session);
  expect([await isCurrentUserInClan(session), heard]).toEqual([false, [true, false, false]]);
  expect(await getClanModel(session, clanId)).toBe(ClanModel.CLAN_NOT_FOUND);
});

test('messages on the wall show on the way to the clan', async () => {
  const { session } = await play();
  const counts: number[] = [];
  session.on(Clans.counterChanged, ({ count }) => void counts.push(count));
  let totalUnreadCount = '3';
  await answer(ClanWall, { unreadCount: async () => ({ totalUnreadCount }) })(session);
  await expect.poll(() => counts).toEqual([3]);
  totalUnreadCount = ''; // nobody knows
  session.publish(ClanWall.unreadCountChanged, { WallId: '1', ChannelsToCountList: [] });
  await expect.poll(() => counts).toEqual([3, 0]);
});

test('without clans their points are worth nothing', async () => {
  const { session } = await startGame([clanPointsModule], world());
  vi.spyOn(session.get(IFeatureProvider), 'isSegmentIdEnabled').mockReturnValue(false);
  expect(await getAllowedSkuIds(session, [SkuId.COINS, SkuId.CLAN_POINTS])).toEqual([SkuId.COINS]);
});

test('chests that have been collected before are no failure, all else is', async () => {
  const { server, session } = await play();
  expect(await collectChestsCycleRewards(session, '1')).toMatchObject({ isSuccess: false, errorCode: CHEST_REWARD_COLLECTION_FALLBACK });
  server.answer('reward/{cycleId}', () => Promise.reject(new Refused('reward/1', 200, 2860001)));
  await expect(collectChestsCycleRewards(session, '1')).rejects.toThrow('2860001');
});

test('a server in trouble is told apart from an empty clan', async () => {
  const { server, session } = await play();
  for (const path of ['clans', 'clans/{clanId}', 'clans/{clanId}/members']) server.answer(path, () => Promise.reject(new Error('down')));
  expect(await getClanInfoList(session, ['1'])).toBe(ClanListModel.WITH_ERROR);
  expect(await getClanModel(session, '1')).toBe(ClanModel.WITH_ERROR);
  expect(await getClanUserList(session, '1')).toBe(ClanUserListModel.WITH_ERROR);

  server.answer('clans/{clanId}/members', () => ({ members: [] }));
  expect(await getClanUserList(session, '1')).toMatchObject({ id: '1', users: [] });
  server.answer('clans/{clanId}/members', () => ({ members: [{ userId: 5 }] }));
  expect(await getClanUserList(session, '1')).toBe(ClanUserListModel.WITH_ERROR);
});

test('whoever has a role in a clan is in it, also while the server fails, and the failure is not kept', async () => {
  const { server, session } = await play();
  const statuses = (...roles: string[]) => ({ statuses: roles.map((userRole, i) => ({ clanId: `${i}`, status: 'ACTIVE', userRole })) });
  server.answer('user/statuses', () => statuses('GUEST', 'MEMBER'));
  expect([await refreshUserClanStatuses(session), await session.ask(Clans.currentClanId)]).toEqual(['SUCCESS', '1']);

  server.answer('user/statuses', () => Promise.reject(new Error('down')));
  expect(await refreshUserClanStatuses(session)).toBe('ERROR');
  expect(await getUserClanStatuses(session)).toBe(UserClanStatusesModel.withError);
  expect(await session.ask(Clans.currentClanId)).toBe('1');
  server.answer('user/statuses', () => statuses('ADMIN'));
  expect(await session.ask(Clans.currentClanId)).toBe('0');
});

test('spins fill the chests of the week, which are paid once when it is over', async () => {
  const server = world();
  const { clansIds } = await server.ask(ClansServer.find, { name: 'Moonlight Crew', offset: 0 });
  await server.ask(ClansServer.join, { clanId: clansIds[0]! });
  for (let spin = 0; spin < 60; spin++) server.spin({ bet: 50_000 });
  expect(server.pushes.map(({ payload }) => payload)).toContainEqual(
    expect.objectContaining({ amount: 25, userBalance: 1000, achievedChests: [{ assetId: 'clan_chest_wood' }] }),
  );
  const { cycleId, chests } = await server.ask(ClanChestsServer.cycle, { cycleId: 'current' });
  const collect = async () => {
    const coins = () => server.change((player) => player.coins);
    const before = coins();
    return [await codeOf(server.ask(ClanChestsServer.collect, { cycleId })), coins() - before];
  };
  expect(await collect()).toEqual([CHEST_REWARD_COLLECTION_FALLBACK, 0]);
  server.skip(days(7));
  expect([await collect(), await collect()]).toEqual([
    ['done', chests[0]!.rewards[0]!.skuData.amount],
    [CHEST_REWARD_COLLECTION_FALLBACK, 0],
  ]);
});

test('chests that nobody has collected by the end of the next week wait in the inbox', async () => {
  const server = world();
  await server.ask(ClansServer.create, profile('Owls'));
  server.change((player) => void grant(player, [item(SkuId.CLAN_POINTS, 20_000)]));
  const waiting = [7, 7, 7].map((away) => {
    server.skip(days(away));
    server.raise(LoggedIn, undefined);
    return server.change((player) => heldBonuses(player, 'PROMOTION').length);
  });
  expect(waiting).toEqual([0, 1, 1]);
});

test.each([
  { earned: 20_000, clan: 'enough', pays: true },
  { earned: 1500, clan: 'too little', pays: false },
])('whose clan has earned $clan, and closes behind them, keeps the chests of the week: $pays', async ({ earned, pays }) => {
  const server = world();
  await server.ask(ClansServer.create, profile('Owls'));
  const { cycleId } = await server.ask(ClanChestsServer.cycle, { cycleId: 'current' });
  server.change((player) => void grant(player, [item(SkuId.CLAN_POINTS, earned)]));
  server.skip(days(7));
  await server.ask(ClansServer.leave, {});
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  await server.ask(ClanChestsServer.collect, { cycleId });
  expect(coins() > before).toBe(pays);
});

test.each([
  { what: 'who has earned most of it leaves', hers: 5000, his: 16_000, returns: false, pays: true },
  { what: 'who has earned too little alone leaves and returns', hers: 0, his: 12_000, returns: true, pays: false },
])('when $what, the others are paid the chests of the week: $pays', async ({ hers, his, returns, pays }) => {
  const ann = world();
  const bo = friendIn(ann);
  const { clanId } = await ann.ask(ClansServer.create, profile('Owls'));
  await bo.ask(ClansServer.join, { clanId });
  const { cycleId } = await ann.ask(ClanChestsServer.cycle, { cycleId: 'current' });
  const earn = (who: GameServer, points: number) => who.change((player) => void grant(player, [item(SkuId.CLAN_POINTS, points)]));
  earn(ann, hers + 1000);
  earn(bo, his);
  await bo.ask(ClansServer.leave, {});
  if (returns) await bo.ask(ClansServer.join, { clanId });
  ann.skip(days(7));
  const coins = () => ann.change((player) => player.coins);
  const before = coins();
  await ann.ask(ClanChestsServer.collect, { cycleId });
  expect(coins() > before).toBe(pays);
});

test('residents who leave take nothing back of what the clan has earned together', async () => {
  const server = world();
  server.skip(seasonAt(cycleTiming).endsAt - minutes(30) - clock.now());
  const { clansIds } = await server.ask(ClansServer.find, { name: 'Moonlight Crew', offset: 0 });
  const clanId = clansIds[0]!;
  await server.ask(ClansServer.join, { clanId });
  const isEligible = async () => (await server.ask(ClanChestsServer.cycle, { cycleId: 'current' })).isClanEligible;
  const before = await isEligible();
  server.change((player) => {
    const clan = clans.find(clanId)!;
    for (const one of clan.members.filter(({ id }) => id !== player.id)) exit(clan, one);
  });
  expect([before, await isEligible()]).toEqual([true, true]);
});

test('who stayed away last week has no part in its ranking, whatever they earned before', async () => {
  const ann = world();
  const { clanId } = await ann.ask(ClansServer.create, profile('Owls'));
  const bo = friendIn(ann);
  await bo.ask(ClansServer.join, { clanId });
  for (let spin = 0; spin < 60; spin++) bo.spin({ bet: 50_000 });
  ann.skip(days(7));
  for (let spin = 0; spin < 30; spin++) ann.spin({ bet: 50_000 });
  ann.skip(days(7));
  const lastWeek = seasonAt(cycleTiming, clock.now() - days(7));
  expect(ann.change(() => [ann, bo].map(({ row }) => pointsOf(clans.find(clanId)!, row, lastWeek)))).toEqual([750, 0]);
});

test.each([
  { who: 'a member who waits', clan: 'Moonlight Crew', redeems: false, isTold: true },
  { who: 'a member who has bought the chest early', clan: 'Moonlight Crew', redeems: true, isTold: false },
  { who: 'a clan that has not earned enough together', clan: undefined, redeems: false, isTold: false },
])('when the cycle is over, $who is told so once: $isTold', async ({ clan, redeems, isTold }) => {
  const server = world();
  server.skip(seasonAt(cycleTiming).endsAt + days(5) - clock.now()); // early in the week the clan has not earned enough yet
  if (!clan) await server.ask(ClansServer.create, profile('The Owls'));
  else await server.ask(ClansServer.join, { clanId: (await server.ask(ClansServer.find, { name: clan, offset: 0 })).clansIds[0]! });
  for (let spin = 0; spin < 60; spin++) server.spin({ bet: 50_000 });
  const orders = () => server.change((player) => ordersOn(player, 'CLAN_CHEST_REDEEM'));
  expect(orders()).toHaveLength(clan ? 1 : 0);
  if (redeems) server.change((player) => void deliver(player, ordersOn(player, 'CLAN_CHEST_REDEEM')[0]!));
  if (redeems) expect(orders()).toEqual([]);
  server.skip(days(7));
  server.raise(TimePassed, undefined);
  server.raise(TimePassed, undefined);
  const told = server.pushes.filter(({ type }) => type === ClanChestsCycleFinished.type);
  const rewards = told.map(({ payload }) => (payload as { rewards: Sku[] }).rewards.map(({ skuId }) => skuId));
  expect(rewards).toEqual(isTold ? [[SkuId.COINS]] : []);
});
