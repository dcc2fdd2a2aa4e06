import { expect, test } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IGameSession } from '../../../net/session.ts';
import { provide } from '../../../runtime/inject.ts';
import { Refused } from '../../../runtime/server.ts';
import { LoggedIn, TimePassed } from '../../../stand-in/events.ts';
import { days } from '../../../stand-in/time.ts';
import type { ClanChestCycle } from '../clans/api.ts';
import { leaveClan } from '../clans/service.ts';
import { clanChestsStandIn, clansStandIn } from '../clans/stand-in.ts';
import { memberWith } from '../clans/story-clan.server.ts';
import { isFinalChest, wayToNextChest } from './model.ts';
import { clanChestsModule } from './module.ts';
import { buildClanChestsSettings, ClanChestsSettings } from './settings.ts';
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

async function finishedWeek() {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change(memberWith(7400));
  const game = await startGame([], server);
  game.session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  await startModule(game.session, clanChestsModule);
  server.skip(days(7));
  return { ...game, server };
}

test('when the week is over, the player collects what they have won once, however often they are told', async () => {
  const { server, tap, see, settle, tappable } = await finishedWeek();
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  for (const event of [TimePassed, LoggedIn]) server.raise(event, undefined);
  expect((await see('chestNameTxt')).text).toBe('clan_chests_won_other');
  await tap('collectBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  await settle();
  expect(tappable()).toEqual([]);
});

test.each([
  { trouble: new Error('down'), staysOpen: true },
  { trouble: new Refused('reward', 200, 1), staysOpen: false },
])('chests that cannot be collected ($trouble) say so, and can be tried again at once: $staysOpen', async ({ trouble, staysOpen }) => {
  const { server, tap, settle, tappable } = await finishedWeek();
  server.answer('reward/{cycleId}', () => Promise.reject(trouble));
  server.raise(TimePassed, undefined);
  await tap('collectBtn');
  await tap('okBtn');
  await settle();
  expect(tappable().some((node) => node.endsWith('#collectBtn'))).toBe(staysOpen);

  server.answer('reward/{cycleId}', () => ({}));
  if (!staysOpen) server.raise(LoggedIn, undefined);
  await tap('collectBtn');
  await settle();
  expect(tappable()).toEqual([]);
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
