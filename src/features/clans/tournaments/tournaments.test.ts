import { expect, test } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { Refused } from '../../../runtime/server.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { days } from '../../../stand-in/time.ts';
import { type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { clans, enter, exit } from '../clans/clans.stand-in.ts';
import { areYouSure } from '../clans/guest.ts';
import { getClanModel } from '../clans/service.ts';
import { clansStandIn } from '../clans/stand-in.ts';
import { joinStoryClan, memberWith } from '../clans/story-clan.stand-in.ts';
import scenes from './arena.scene.ts';
import { openTournamentArena } from './arena.ts';
import { buildParticipants, podiumOf, statisticLook, timeToEnd, type TournamentParticipant } from './model.ts';
import { clansTournamentsModule } from './module.ts';
import { ClansTournamentsServer, type TournamentParticipantDto } from './server.ts';
import { clansTournamentsStandIn } from './stand-in.ts';

const clan = (clanId: string, rank = 0): TournamentParticipantDto => ({
  clanId,
  rank,
  clanName: '',
  clanInfoLogo: { smallLogoUrl: '' },
  points: 0,
});

test.each([
  { own: 'b', dtos: [clan('a'), clan('b'), clan('c')], isOwn: [false, true, false] },
  { own: '', dtos: [clan('a')], isOwn: [] },
  { own: 'b', dtos: undefined, isOwn: [] },
])('the own clan "$own" among those that compete: $isOwn', ({ own, dtos, isOwn }) => {
  expect(buildParticipants(dtos, own).map((one) => one.isOwn)).toEqual(isOwn);
});

test('a step of the podium that no clan has stays empty', () => {
  const winners = [clan('a', 1), clan('c', 3)] as unknown as TournamentParticipant[];
  expect(podiumOf(winners).map(({ clanId }) => clanId)).toEqual(['a', '', 'c']);
});

test.each([
  { custom: 'picture', items: [], coins: '5M', state: 'MyClanPointsAndCustomReward' },
  { custom: '', items: [skuOf(SkuId.GEMS, 5)], coins: '5M', state: 'MyClanPointsAndCustomReward' },
  { custom: '', items: [], coins: '5M', state: 'MyClanPointsAndCoins' },
  { custom: '', items: [], coins: '', state: 'MyClanPoints' },
])('of picture "$custom", an item and coins "$coins" the own clan shows $state', ({ custom, items, coins, state }) => {
  expect(statisticLook({ customBottomImageUrl: custom, items, coinsAmountFormatted: coins }).state).toBe(state);
});

test('a tournament that ends now has no time left', () => {
  expect(timeToEnd({ expirationTimestampMs: clock.now() - 1 })).toBe(0);
});

test('clans whose places the server leaves out stand in its order', () => {
  expect(buildParticipants([clan('a'), clan('b')], 'b').map(({ rank }) => rank)).toEqual([1, 2]);
});

test('between two tournaments the player reads that none runs', async () => {
  const server = new GameServer(clansStandIn, clansTournamentsStandIn);
  server.answer('clan/{clanId}/tournaments', () => []);
  const { session, see, tap } = await startGame([], server);
  const opened = openTournamentArena(session, '1', '', 'test');
  expect((await see('bodyTxt')).text).toBe('clan_tournament_none');
  await tap('leftBtn');
  expect(await opened).toBe('NONE');
});

/** The player's clan has won the tournament before this one. */
function winners() {
  const server = new GameServer(clansStandIn, clansTournamentsStandIn);
  server.change(memberWith(0));
  const clanId = server.change((player) => clans.of(player)!.id);
  for (let spin = 0; spin < 4000; spin += 1) server.spin({ bet: 1, win: 100 });
  server.skip(days(5));
  return { server, clanId };
}

test('the arena shows the clans, and of each prize only what is in it', async () => {
  const server = new GameServer(clansStandIn, clansTournamentsStandIn);
  server.change(memberWith(0));
  const clanId = server.change((player) => clans.of(player)!.id);
  const reward = (rank: number, ...bundle: Sku[]) => ({ rank, customImageUrl: '', bundle });
  const participants = [clan(clanId), clan('b'), clan('c'), clan('d')].map(({ rank: _, ...one }) => one);
  const rewards = [reward(1, skuOf(SkuId.COINS, 700), skuOf(SkuId.GEMS, 5)), reward(2, skuOf(SkuId.GEMS, 3)), reward(3)];
  const tournament = { tournamentId: '1', clansGroupId: 'g', expirationTimestampMs: clock.now() + days(1), participants, rewards };
  server.answer('clan/{clanId}/tournaments', () => [tournament]);
  const { session, see } = await startGame([], server, scenes);
  void openTournamentArena(session, clanId, '', 'test');
  expect([(await see('ownRankTxt')).text, (await see('ownMoreCoinsTxt')).text, (await see('clanRankTxt')).text]).toEqual([
    '#1',
    '700',
    '4',
  ]);
  const isShown = async (id: string) => !(await see(id)).hidden;
  const prizes = ['first', 'second', 'third'].map(async (id) => [await isShown(`${id}CoinsRoom`), await isShown(`${id}Extra`)]);
  expect(await Promise.all(prizes)).toEqual([
    [true, true],
    [false, true],
    [false, false],
  ]);
});

test.each([new Refused('collect', 200, 1), new Error('down')])(
  'a prize that cannot be collected (%s) is offered again later',
  async (trouble) => {
    const { server } = winners();
    server.answer('group/{groupId}/collect', () => Promise.reject(trouble));
    const { session, tap, settle, tappable, leaveLobby, returnToLobby } = await startGame([], server, scenes);
    await startModule(session, clansTournamentsModule);
    await tap('collectBtn');
    await tap('okBtn');
    await settle();
    expect(tappable()).toEqual([]);

    server.answer('group/{groupId}/collect', () => ({}));
    leaveLobby();
    returnToLobby();
    await tap('collectBtn');
    await settle();
    expect(tappable()).toEqual([]);
  },
);

test('members of a clan that has won collect their prize once; who comes later gets none', async () => {
  const { server, clanId } = winners();
  const late = new GameServer(server);
  late.change((player) => void enter(clans.find(clanId)!, player));

  const last = async (who: GameServer) => (await who.ask(ClansTournamentsServer.info, { clanId }))[1]!;
  const { clansGroupId: groupId, availableReward } = await last(server);
  expect([availableReward?.rank, (await last(late)).availableReward]).toEqual([1, undefined]);
  const refused = late.ask(ClansTournamentsServer.collectRewards, { groupId });
  await expect(refused).rejects.toBeInstanceOf(Refused);

  const coins = () => server.change((player) => player.coins);
  const before = coins();
  const { session, tap, settle, tappable } = await startGame([], server);
  await startModule(session, clansTournamentsModule);
  await tap('collectBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  const after = coins();
  await server.ask(ClansTournamentsServer.collectRewards, { groupId });
  await settle();
  expect([coins(), tappable()]).toEqual([after, []]);
});

test('a tournament stays as it has ended, whoever leaves their clan before anybody looks', async () => {
  const result = async (leaving: number) => {
    const server = new GameServer(clansStandIn, clansTournamentsStandIn);
    const clan = server.change((player) => joinStoryClan(player, 'Lucky Lanterns'));
    server.skip(days(5));
    server.change(() => clan.members.slice(0, leaving).forEach((one) => exit(clans.find(clan.id)!, one)));
    const [, last] = await server.ask(ClansTournamentsServer.info, { clanId: clan.id });
    clock.skipped = 0;
    return last!.participants;
  };
  expect(await result(15)).toEqual(await result(0));
});

test('who stays away for months finds the prize of their clan in the inbox, once', () => {
  const server = new GameServer(clansStandIn, clansTournamentsStandIn);
  server.raise(LoggedIn, undefined);
  server.change(memberWith(0));
  for (let spin = 0; spin < 4000; spin += 1) server.spin({ bet: 1, win: 100 });
  server.skip(days(90));
  for (const _ of [1, 2]) server.raise(LoggedIn, undefined);
  const prizes = server.change((player) => heldBonuses(player, 'PROMOTION')).map(({ bonusInfo }) => JSON.stringify(bonusInfo));
  expect([prizes.length > 0, new Set(prizes).size]).toEqual([true, prizes.length]);
});

test('who leaves their clan first gets the prize that only its members can collect', async () => {
  const { server, clanId } = winners();
  const { session, tap, settle, tappable, leaveLobby, returnToLobby } = await startGame([], server);
  leaveLobby();
  await startModule(session, clansTournamentsModule);
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  const isSure = areYouSure(session, await getClanModel(session, clanId));
  await tap('rightBtn');
  await tap('collectBtn');
  expect([await isSure, coins() > before]).toEqual([true, true]);
  returnToLobby();
  await settle();
  expect(tappable()).toEqual([]);
});

test('who is thrown out while they look at their prize still collects it, once', async () => {
  const { server, clanId } = winners();
  const { session, see, tap, settle } = await startGame([], server);
  await startModule(session, clansTournamentsModule);
  await see('collectBtn');
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  server.change((player) => exit(clans.find(clanId)!, player, 'removed'));
  await tap('collectBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  await settle();
  expect(server.change((player) => heldBonuses(player, 'PROMOTION'))).toEqual([]);
});
