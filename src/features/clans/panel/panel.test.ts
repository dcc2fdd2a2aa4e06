import { expect, test } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import { provide } from '../../../runtime/inject.ts';
import type { LeaguePointsMessageModel } from '../clans/api.ts';
import { clans, enter, isFull } from '../clans/clans.stand-in.ts';
import { ClansServer } from '../clans/server.ts';
import { refreshUserClanStatuses, leaveClan } from '../clans/service.ts';
import { clanChestsStandIn, clansStandIn } from '../clans/stand-in.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';
import { ClanDash } from '../dash/api.ts';
import { clanTab } from './card.ts';
import { hearPoints } from './held-points.ts';
import { clanPanelModule } from './module.ts';
import { introduceClanTab } from './onboarding.ts';
import scenes from './panel.scene.ts';

const message = (sourceType: string, userBalance: number) => ({ sourceType, userBalance }) as LeaguePointsMessageModel;

test('points that come with a reward are held back, and only more of them take their place', () => {
  const reward = message('reward', 50);
  expect(hearPoints(undefined, message('', 900))).toEqual({ held: undefined });
  expect(hearPoints(undefined, message('spin in 664', 20))).toEqual({ points: 20 });
  expect(hearPoints(undefined, reward)).toEqual({ held: reward });
  expect(hearPoints(reward, message('reward', 40))).toEqual({ held: reward });
  expect(hearPoints(reward, message('reward', 60)).held?.userBalance).toBe(60);
});

test('the clan dash hears when the player comes to a clan, goes to another one, and leaves it', async () => {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change(memberWith(0));
  const { session, settle } = await startGame([], server);
  session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  const heard: boolean[] = [];
  session.on(ClanDash.inClanChanged, (isIn) => void heard.push(isIn));
  await startModule(session, clanPanelModule);
  await refreshUserClanStatuses(session);
  server.change(
    (player) =>
      void enter(
        clans.all().find((clan) => clan !== clans.of(player) && !isFull(clan))!,
        player,
      ),
  );
  await refreshUserClanStatuses(session);
  await refreshUserClanStatuses(session);
  await leaveClan(session);
  await settle();
  expect(heard).toEqual([true, true, false]);
});

test('the introduction of the tab waits for the entries of members, at which it points', async () => {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change(memberWith(0));
  const { session, screen, see, settle, tappable } = await startGame([], server, scenes);
  session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  session.start(introduceClanTab);
  await settle();
  expect(tappable()).toEqual([]);
  session.start((me) => clanTab(me, screen));
  expect((await see('bubbleTxt')).text).toBe('clan_panel_hello');
});

test('while the server has not told of their clan, nobody is invited to join one', async () => {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change(memberWith(0));
  server.failOnce(ClansServer.statuses.path);
  const { session, screen, see, settle, tappable } = await startGame([], server);
  session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  session.start((me) => clanTab(me, screen));
  await settle();
  expect(tappable()).toEqual([]);
  await refreshUserClanStatuses(session);
  await see('entryBtn');
});

test('the tab leads to the missions of the clan dash while there are some, and ticks them off', async () => {
  const server = new GameServer(clansStandIn, clanChestsStandIn);
  server.change(memberWith(0));
  const { session, screen, see, settle } = await startGame([], server);
  session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  const dash = { missionsCount: 0, isEligibleForMissions: true, isAllMissionsCompleted: false };
  answer(ClanDash, { missionsInfo: () => ({ ...dash }) })(session);
  void clanTab(session, screen);
  const entries = () => screen.all(SceneNode).filter(({ id }) => id === 'entryLook');
  const dashEntry = () => entries().findIndex(({ state }) => state === 'dash');
  await see('entryBtn');
  await settle();
  expect(dashEntry()).toBe(-1);

  const change = (now: Partial<typeof dash>) => (Object.assign(dash, now), session.publish(ClanDash.stateUpdated));
  change({ missionsCount: 4 });
  await expect.poll(dashEntry).toBeGreaterThan(-1);
  const shows = async (id: string) => (await see(id, dashEntry())).visible;
  expect([await shows('redDotHolder'), await shows('entryDone')]).toEqual([true, false]);
  change({ isAllMissionsCompleted: true });
  await expect.poll(() => shows('entryDone')).toBe(true);
  expect(await shows('redDotHolder')).toBe(false);
});
