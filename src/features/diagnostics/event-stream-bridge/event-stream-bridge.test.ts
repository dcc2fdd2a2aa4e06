import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Lobby } from '../../../lobby/api.ts';
import { Machines } from '../../../machine/api.ts';
import { ILauncher, noLauncher } from '../../../net/launcher.ts';
import { ClientMonitoringTarget } from '../../../runtime/analytics/monitoring.ts';
import { provide } from '../../../runtime/inject.ts';
import { logger } from '../../../runtime/log.ts';
import { Metrics } from './api.ts';
import { eventStreamBridge } from './module.ts';
import { watchLogs } from './watched-logs.ts';

afterEach(() => void vi.useRealTimers());

test('fetching and opening a machine, and ten spins are measured once each', async () => {
  const { session, told, leaveLobby } = await startGame([eventStreamBridge], new GameServer());
  const keys: string[] = [];
  session.on(Metrics.measured, ({ key, tags }) => void keys.push(`${key} ${tags['machine_id']}`));
  session.publish(Lobby.downloaded, { machine: 6, ms: 3 });
  session.publish(Lobby.downloaded, { machine: 7, ms: 900 });
  leaveLobby();
  session.publish(Machines.ready, { machine: 7 });
  session.publish(Machines.ready, { machine: 7 });
  for (let spin = 0; spin < 12; spin++) {
    session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
    await new Promise((done) => setTimeout(done));
    session.publish(Machines.spinEnded, { machine: 7 });
    await new Promise((done) => setTimeout(done));
  }
  expect([keys, told]).toEqual([
    ['client_machine_resource_download_time 7', 'client_machine_open_time 7', 'client_spin_time 7'],
    ['METRIC', 'METRIC', 'METRIC'],
  ]);
});

test.each([
  { hours: [0, 24, 48, 50, 72], told: 1, why: 'three days in a row, and on' },
  { hours: [0, 2, 4, 24], told: 0, why: 'three times on one day' },
  { hours: [0, 36, 72], told: 1, why: 'each just in time' },
  { hours: [0, 24, 60.001, 84], told: 0, why: 'once too late' },
])('advertisers hear $told times of bonuses fetched $why', async ({ hours, told }) => {
  const { session } = await startGame([eventStreamBridge], new GameServer());
  const logEvent = vi.fn<() => void>();
  session.scope.add(provide(ILauncher, () => ({ ...noLauncher, logEvent })));
  for (const hour of hours) {
    vi.setSystemTime(Date.UTC(2030, 0, 1) + hour * 3_600_000);
    session.publish(Lobby.bonusCollected, { type: 'SPECIAL_BONUS' });
  }
  expect(logEvent).toHaveBeenCalledTimes(told);
});

test('the operators hear more of the loggers that they watch, for as long as they want', async () => {
  const server = new GameServer();
  const clientLogs = [
    { name: 'Jar', logLevel: 'DEBUG', ttlMillis: 1000 },
    { name: 'Clans', logLevel: 'INFO' },
  ];
  server.answer('settings', () => ({ settings: { clientLogs } }));
  const { session } = await startGame([], server);
  const [monitoring, heard] = [new ClientMonitoringTarget(), [] as string[]];
  monitoring.setAnalytics({ logEvent: (_, { class_tag, message }) => void heard.push(`${class_tag} ${message}`) });
  session.scope.add(provide(ClientMonitoringTarget, () => monitoring));
  vi.setSystemTime(0);
  await watchLogs(session);
  for (const time of [999, 1000]) {
    vi.setSystemTime(time);
    for (const tag of ['Jar', 'Clans', 'Store']) for (const level of ['DEBUG', 'INFO'] as const) logger(tag).log(level, `${level} ${time}`);
  }
  expect(heard).toEqual(['Jar DEBUG 999', 'Jar INFO 999', 'Clans INFO 999', 'Clans INFO 1000']);
  session.end();
});
