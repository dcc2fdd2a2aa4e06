import { expect, test } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IGameSession } from '../../../net/session.ts';
import { provide } from '../../../runtime/inject.ts';
import { LoggedIn, TimePassed } from '../../../stand-in/events.ts';
import { days } from '../../../stand-in/time.ts';
import type { ClanChestCycle } from '../clans/api.ts';
import { clanChestsStandIn, clansStandIn } from '../clans/stand-in.ts';
import { memberWith } from '../clans/story-clan.server.ts';
import { isFinalChest, wayToNextChest } from './model.ts';
import { clanChestsModule } from './module.ts';
import { buildClanChestsSettings, ClanChestsSettings } from './settings.ts';
import { isNextChestAvailable } from './state.ts';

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

test('when the week is over, the player collects what they have won once, however often they are told', async () => {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change(memberWith(7400));
  const { session, tap, see, settle, tappable } = await startGame([], server);
  session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  await startModule(session, clanChestsModule);
  server.skip(days(7));
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  for (const event of [TimePassed, LoggedIn]) server.raise(event, undefined);
  expect((await see('chestNameTxt')).text).toBe('clan_chests_won_other');
  await tap('collectBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  await settle();
  expect(tappable()).not.toContain('collectBtn');
});
