import { expect, test, vi } from 'vitest';
import { IFeatureProvider, startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IGameSession } from '../../../net/session.ts';
import { clock } from '../../../runtime/clock.ts';
import { provide } from '../../../runtime/inject.ts';
import { isSameData } from '../../../runtime/same-data.ts';
import { Refused, Unreachable } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { IGamerSettings, type ISettingsProvider } from '../../../runtime/settings.ts';
import { LoggedIn, TimePassed } from '../../../stand-in/events.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { days } from '../../../stand-in/time.ts';
import type { ClanChestCycle } from '../clans/api.ts';
import { lastCycleOf } from '../clans/clans.stand-in.ts';
import { ClanChestsServer, currentCycle } from '../clans/server.ts';
import { leaveClan } from '../clans/service.ts';
import { clanChestsStandIn, clansStandIn } from '../clans/stand-in.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';
import scenes from './chests.scene.ts';
import { isFinalChest, userIn, wayToNextChest } from './model.ts';
import { clanChestsModule } from './module.ts';
import { buildClanChestsSettings, ClanChestsSettings, redeemStatus } from './settings.ts';
import { clanChests, isNextChestAvailable } from './state.ts';

const cycle = {
  chests: [500, 2000].map((fromUserPoints) => ({ assetId: '', fromUserPoints, rewards: [] })),
  users: [{ userId: 'me', points: 100, place: 1, isLeaderBoardParticipant: true, rewards: [] }],
} as unknown as ClanChestCycle;

test.each([
  { points: 0, way: 0, isFinal: false },
  { points: 250, way: 0.5, isFinal: false },
  { points: 500, way: 0, isFinal: false },
  { points: 1250, way: 0.5, isFinal: false },
  { points: 2000, way: 1, isFinal: true },
  { points: 9000, way: 1, isFinal: true },
])('with $points points the way to the next chest is $way', ({ points, way, isFinal }) => {
  expect([wayToNextChest(cycle, points), isFinalChest(cycle, points)]).toEqual([way, isFinal]);
});

test.each([
  { points: 499, isAvailable: false, known: cycle },
  { points: 500, isAvailable: true, known: cycle },
  { points: 500, isAvailable: false, known: undefined },
  { points: 9000, isAvailable: false, known: { ...cycle, users: [{ ...cycle.users[0]!, points: 2000 }] } },
])('a new chest with $points points: $isAvailable', ({ points, isAvailable, known }) => {
  expect(isNextChestAvailable(known, 'me', points)).toBe(isAvailable);
});

test.each([[undefined], [{ clanschests: undefined }], [{ clanschests: { maxRemainingCycleTimeToHideTimerSec: -5 } }]])(
  'settings that make no sense are none: %j',
  (dto) => expect(buildClanChestsSettings(dto)).toBe(ClanChestsSettings.empty),
);

/** The device may remember something of an earlier visit. */
async function visit(server: GameServer, memory?: ISettingsProvider) {
  const game = await startGame([], server, scenes);
  for (const key of ['ClanChestsFinished', 'ClanChestsSeen']) game.session.get(IGamerSettings).set(key, memory?.get(key));
  game.session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  await startModule(game.session, clanChestsModule);
  return { ...game, server };
}
async function logInAgain({ server, session }: Awaited<ReturnType<typeof visit>>) {
  session.end();
  const game = await visit(server, session.get(IGamerSettings));
  server.raise(LoggedIn, undefined);
  return game;
}
async function weekWith(points: number) {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change((player) => {
    switchFor(player, { clanChestReachedPopUp: true });
    memberWith(points)(player);
  });
  const game = await visit(server);
  await expect.poll(() => game.session.get(clanChests).isKnown).toBe(true);
  return game;
}
async function finishedWeek() {
  const game = await weekWith(7400);
  game.server.skip(days(7));
  return game;
}

test('when the week is over, the player collects what they have won once, however often they are told', async () => {
  const game = await finishedWeek();
  const { server, tap, see, settle, tappable } = game;
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  for (const event of [TimePassed, LoggedIn]) server.raise(event, undefined);
  expect((await see('chestNameTxt')).text).toBe('clan_chests_won_other');
  await tap('collectBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  await settle();
  expect(tappable()).toEqual([]);
  server.change((player) => void (lastCycleOf(player).isCollected = false)); // not every server says so
  expect(await (await logInAgain(game)).staysAway('chestNameTxt')).toBe(true);
});

test.each([
  { picture: 'Clans/Chests/silver', opens: 'silver' },
  { picture: 'https://operators.example/chest.png', opens: 'gold' },
])('a chest with the picture $picture opens as the $opens one', async ({ picture, opens }) => {
  const { server, see } = await finishedWeek();
  const items = [{ name: 'chest_eligible', kind: 'IMAGE', data: picture }];
  server.answer('assets', () => ({ assets: [{ id: 'clan_chest_silver', items }] }));
  server.raise(TimePassed, undefined);
  await see('collectBtn');
  expect((await see('chestLook')).state).toBe(opens);
});

test('who hears in a machine what they have won, and closes the game there, collects it the next time', async () => {
  const { server, session, leaveLobby, settle } = await finishedWeek();
  leaveLobby();
  server.raise(TimePassed, undefined);
  await settle();
  session.end();
  const { tap, settle: rest, tappable, session: next } = await visit(server, session.get(IGamerSettings));
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  await tap('collectBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  await rest();
  expect([tappable(), next.get(IGamerSettings).get('ClanChestsFinished')]).toEqual([[], '[]']);
});

test('a week that has ended while the player was away brings its chests, though the first answer about it gets lost', async () => {
  const { server, session } = await finishedWeek();
  session.end();
  const send = server.send.bind(server);
  let lost = 0;
  server.send = async (call) => {
    const isForPast = call.path === ClanChestsServer.cycle.path && !isSameData(call.args, { cycleId: currentCycle });
    if (isForPast && lost++ === 0) throw new Unreachable(call.path);
    return send(call);
  };
  const { tap } = await visit(server, session.get(IGamerSettings));
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  await tap('collectBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  expect(lost).toBeGreaterThan(1);
});

test.each([
  { trouble: new Error('down'), staysOpen: true },
  { trouble: new Refused('reward', 200, 1), staysOpen: false },
])('chests that cannot be collected ($trouble) say so, and can be had at once ($staysOpen) or later', async ({ trouble, staysOpen }) => {
  const game = await finishedWeek();
  const { server, tap, settle, tappable } = game;
  server.answer('reward/{cycleId}', () => Promise.reject(trouble));
  server.raise(TimePassed, undefined);
  await tap('collectBtn');
  await tap('okBtn');
  await settle();
  expect(tappable().some((node) => node.endsWith('#collectBtn'))).toBe(staysOpen);

  server.answer('reward/{cycleId}', () => ({}));
  const later = staysOpen ? game : await logInAgain(game);
  await later.tap('collectBtn');
  await later.settle();
  expect(later.tappable()).toEqual([]);
});

test('who leaves their clan has no chests any more', async () => {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change(memberWith(7400));
  const { session } = await startGame([], server);
  session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  expect(await session.ask(clanChests)).toBeDefined();
  await leaveClan(session);
  await expect.poll(() => session.get(clanChests).value).toBeUndefined();
});

const earn = (server: GameServer, points: number) => server.change((player) => void grant(player, [item(SkuId.CLAN_POINTS, points)]));

const woodenChest = { name: 'chest_eligible', kind: 'IMAGE', data: 'Clans/Chests/wood' };

test('a chest that is reached while the server is silent is told when it answers again', async () => {
  const { server, session, see, settle, tappable } = await weekWith(990);
  server.answer('assets', () => {
    throw new Unreachable('assets');
  });
  earn(server, 10);
  await expect.poll(() => userIn(session.get(clanChests).value!, String(server.row.id))?.points).toBe(1000);
  await settle();
  expect(tappable()).toEqual([]);
  server.answer('assets', () => ({ assets: [{ id: 'clan_chest_wood', items: [woodenChest] }] }));
  await see('rewardsBtn');
});

test('a chest whose picture comes late is told with the next one, and each only once', async () => {
  const { server, session, see, tap, settle, tappable } = await weekWith(990);
  server.answer('assets', () => Promise.reject(new Error('down')));
  const hasHeard = (points: number) =>
    expect.poll(() => userIn(session.get(clanChests).value!, String(server.row.id))?.points).toBe(points);
  earn(server, 10);
  await hasHeard(1000);
  await settle();
  expect(tappable()).toEqual([]);
  const items = (name: string) => [{ name: 'chest_name', kind: 'TEXT', data: name }, woodenChest];
  server.answer('assets', () => ({ assets: ['clan_chest_wood', 'clan_chest_silver'].map((id) => ({ id, items: items(id) })) }));
  earn(server, 4000);
  await hasHeard(5000);
  const told: string[] = [];
  for (let i = 0; i < 2; i++) {
    told.push((await see('chestNameTxt')).text);
    await tap('closeBtn');
    await settle();
  }
  expect([told, tappable()]).toEqual([['clan_chest_wood', 'clan_chest_silver'], []]);
});

test.each([
  { redeemOffer: 'ACTIVE', endsIn: 1000, isOn: true, shows: 'ACTIVE' },
  { redeemOffer: 'ACTIVE', endsIn: -1000, isOn: true, shows: 'ACTIVE_EXPIRED' },
  { redeemOffer: 'ACTIVE', endsIn: 1000, isOn: false, shows: 'NONE' },
  { redeemOffer: 'BOUGHT', endsIn: 1000, isOn: false, shows: 'BOUGHT' },
] as const)('an offer that is $redeemOffer and ends in $endsIn ms shows as $shows', async ({ redeemOffer, endsIn, isOn, shows }) => {
  const { session } = await startGame([], new GameServer());
  vi.spyOn(session.get(IFeatureProvider), 'isFeatureIdEnabled').mockReturnValue(isOn);
  expect(redeemStatus(session, { ...cycle, redeemOffer, cycleEndTimestampUtc: clock.now() + endsIn })).toBe(shows);
});
