import { expect, test, vi } from 'vitest';
import { IFeatureProvider } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { inGameNotifications } from '../../../lobby/notifications/module.ts';
import { Machines } from '../../../machine/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { economy } from '../../../stand-in/economy.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { gainExperience } from '../../../stand-in/player.ts';
import { LevelUp } from './api.ts';
import { levelUpModule } from './module.ts';
import { UserInfoServer } from './server.ts';
import { levelCoinsOf, levelUpStandIn } from './stand-in.ts';

async function play(server = new GameServer(levelUpStandIn)) {
  server.change((player) => switchFor(player, { levelUpTooltip: true, LevelBar: true }));
  const game = await startGame([inGameNotifications, levelUpModule], server);
  const { session } = game;
  const started: number[] = [];
  session.on(LevelUp.started, (level) => started.push(level));
  await session.ask(LevelUp.waitForLevelUp);
  /** Until its answer has come; the reels still turn. */
  const spinTo = async (level: number) => {
    session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
    server.change((player) => climb(player, level));
    await session.ask(UserInfoServer.userInfo);
  };
  const stopReels = () => session.publish(Machines.spinEnded, { machine: 7 });
  return { ...game, server, started, spinTo, stopReels, gained: () => session.get(wallet).shown - economy.coins };
}
function climb(player: Parameters<typeof gainExperience>[0], level: number): void {
  while (player.level < level) gainExperience(player, economy.pointsIn(player.level));
}

/** Beyond the first levels, which are all celebrated. */
function atLevel(level: number): GameServer {
  const server = new GameServer(levelUpStandIn);
  server.change((player) => void (player.level = level));
  return server;
}

test('several levels in one spin give every reward, after the reels and each when it is shown', async () => {
  const { spinTo, stopReels, started, gained, see, tap, session } = await play(atLevel(6));
  await spinTo(10);
  expect(started).toEqual([]);
  stopReels();
  await see('levelUpCollectBtn');
  expect([started, gained()]).toEqual([[7, 8, 9, 10], 0]);

  await tap('levelUpCollectBtn');
  await expect.poll(gained).toBe(100_000);
  for (const _ of started) await tap('sceneLevelUpNotification@.object#closeBtn');
  await session.ask(LevelUp.waitForLevelUp);
  expect(gained()).toBe(100_000 + 17_500 + 40_000 + 22_500 + 25_000);
});

test('without toast and level bar the coins come all the same', async () => {
  const { spinTo, stopReels, gained, session } = await play();
  vi.spyOn(session.get(IFeatureProvider), 'isFeatureIdEnabled').mockReturnValue(false);
  await spinTo(5);
  stopReels();
  await expect.poll(gained).toBe(175_000);
});

test('after a request that has failed, the next spin brings the reward', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { spinTo, stopReels, started, server } = await play();
  await spinTo(2);
  vi.spyOn(server, 'send').mockRejectedValueOnce(new Error('down'));
  stopReels();
  await expect.poll(() => errors.mock.calls.length).toBeGreaterThan(0);
  await spinTo(2);
  stopReels();
  await expect.poll(() => started).toEqual([2]);
  errors.mockRestore();
});

test('a level that was reached before a reload is paid after it', async () => {
  const server = atLevel(6);
  server.change((player) => climb(player, 7));
  const { see } = await startGame([inGameNotifications, levelUpModule], server);
  await see('newLevelTxt');
  expect(server.change(({ coins }) => coins)).toBe(economy.coins + 17_500);
});

test('a level that was reached while levels paid twice is paid twice, also later', async () => {
  const server = atLevel(6);
  server.change((player) => {
    levelCoinsOf(player).doubledUntil = clock.now() + minutes(1);
    climb(player, 7);
  });
  server.skip(minutes(2));
  server.change((player) => climb(player, 8));
  const coins = [];
  for (const _ of [7, 8]) coins.push((await server.ask(UserInfoServer.doLevelUp)).reward!.coins);
  expect(coins).toEqual([2 * economy.levelGift(7), 2 * economy.levelGift(8)]); // the second level is a big one
});
