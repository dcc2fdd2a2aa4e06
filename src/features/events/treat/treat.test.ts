import { expect, test, vi } from 'vitest';
import { IFeatureProvider } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { deliver, ordersOn } from '../../../stand-in/sales.ts';
import { dayEndsIn, days, minutes } from '../../../stand-in/time.ts';
import { isArenaOpen } from '../dashes/api.ts';
import { MomentumServer } from '../dashes/momentum/server.ts';
import { momentumStandIn } from '../dashes/momentum/stand-in.ts';
import { dailyTreat as treatType, Treat } from './api.ts';
import { daysBefore, daysOf } from './arena.ts';
import { xTreat } from './module.ts';
import { TreatServer } from './server.ts';
import { streakNow, streakOf, treatStandIn } from './stand-in.ts';
import { claim, momentumStatus, startOver, treatOf } from './treat.ts';

function newServer(): GameServer {
  const server = new GameServer({ ...treatStandIn, ...momentumStandIn });
  server.change((player) => (player.level = 30));
  return server;
}

test('one treat a day, taken here or in the daily dashes', async () => {
  const server = newServer();
  const { session } = await startGame([], server);
  expect((await claim(session, treatType)).length).toBeGreaterThan(0);
  expect([(await claim(session, treatType)).length, (await session.ask(MomentumServer.collect)).rewards.length]).toEqual([0, 0]);
  server.skip(days(1));
  expect((await session.ask(MomentumServer.collect)).rewards.length).toBeGreaterThan(0);
  expect((await claim(session, treatType)).length).toBe(0);
  expect(server.change((player) => streakOf(player).streak)).toBe(2);
});

test('a missed day loses the streak until the player begins anew', async () => {
  const server = newServer();
  const { session } = await startGame([], server);
  await claim(session, treatType);
  server.skip(days(3));
  await session.get(treatOf({ treatType })).refresh();
  const seen: unknown[] = [await momentumStatus(session, treatType), (await claim(session, treatType)).length];
  await startOver(session, treatType);
  seen.push(await momentumStatus(session, treatType), (await claim(session, treatType)).length > 0 ? 'paid' : 'nothing');
  expect(seen).toEqual(['LOST', 0, 'RUNNING', 'paid']);
});

test('a status that cannot be told is unknown, and the log says so', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer();
  server.answer(TreatServer.state.path, () => Promise.reject(new Error('down')));
  const { session } = await startGame([], server);
  expect(await momentumStatus(session, treatType)).toBe('UNKNOWN');
  expect(errors.mock.calls.flat().join()).toContain('Exception happened on checking momentum for DAILY treat.');
  errors.mockRestore();
});

test('with the daily dashes on, the shop stays closed', async () => {
  const { session, tappable } = await startGame([xTreat], newServer()); // with all flags on
  expect(await session.ask(Treat.openArena, { openSource: 'test', treatType })).toBe(false);
  expect(session.get(IFeatureProvider).isFeatureIdEnabled('dashes')).toBe(true);
  expect(tappable().filter((name) => name.includes('XTreat'))).toEqual([]);
});

test('whoever asks about a lost streak hears whether the player has decided', async () => {
  const server = newServer();
  server.change((player) => Object.assign(streakOf(player), { streak: 4, lastDay: 1 }));
  const { session, tap } = await startGame([xTreat], server);
  const later = session.ask(Treat.resetProgression);
  await tap('closeBtn');
  const decided = session.ask(Treat.resetProgression);
  await tap('startOverBtn');
  expect([await later, await decided, await session.ask(Treat.resetProgression)]).toEqual([false, true, false]);
});

test('in the shop, whoever goes on with a lost streak is told first what that means', async () => {
  vi.spyOn(console, 'error').mockReturnValue(); // nothing is for sale here
  const server = newServer();
  server.change((player) => Object.assign(streakOf(player), { streak: 4, lastDay: 1 }));
  const { session, buttons, settle } = await startGame([xTreat], server);
  session.get(isArenaOpen).value = false; // the daily dashes have a day off
  await skipTutorial(session, 'xtreat-arena', 'Local');
  session.start((me) => me.ask(Treat.openArena, { openSource: 'test', treatType }));
  // The days still come in, and a finger that is too early misses them.
  const goOn = async () => {
    await buttons()
      .find(({ name }) => name.endsWith('#streakOnBtn'))
      ?.tap();
    await settle();
    return buttons().some(({ name }) => name.includes('sceneLostStreak'));
  };
  await expect.poll(goOn).toBe(true);
});

test('a lost streak that is paid for in the last minute of a day can still go on the next day, but no later', () => {
  const server = newServer();
  server.change((player) => Object.assign(streakOf(player), { streak: 4, lastDay: 1 }));
  const status = () => server.change((player) => streakNow(player).status);
  server.skip(dayEndsIn() - minutes(1));
  server.change((player) => deliver(player, ordersOn(player, 'X_TREAT_STREAK')[0]!));
  const seen = [status()];
  for (const later of [minutes(2), days(1)]) {
    server.skip(later);
    seen.push(status());
  }
  expect(seen).toEqual(['RUNNING', 'RUNNING', 'LOST']);
});

test('days before today appear from the last one on', () => {
  expect([daysBefore(1), daysBefore(4)]).toEqual([[], [3, 2, 1]]);
  const periods = [1, 2, 3].map((index) => ({ index, rewards: [], isClaimed: index < 2 }));
  const looks = (momentumStatus: 'RUNNING' | 'LOST') =>
    daysOf({ streak: 1, periods, currentPeriod: { index: 2, momentumStatus, endsAt: 0 } }).map(({ look }) => look);
  expect([looks('RUNNING'), looks('LOST')]).toEqual([
    ['taken', 'today', 'ahead'],
    ['taken', 'lost', 'ahead'],
  ]);
});
