import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Machine } from '../../machine/api.ts';
import { Metrics } from './api.ts';
import { eventStreamBridge } from './module.ts';

test('opening a machine and ten spins are measured once each', async () => {
  const { session, told, leaveLobby } = await startGame([eventStreamBridge], new GameServer());
  const keys: string[] = [];
  session.on(Metrics.measured, ({ key, tags }) => void keys.push(`${key} ${tags['machine_id']}`));
  leaveLobby();
  session.publish(Machine.ready, { machine: 7 });
  session.publish(Machine.ready, { machine: 7 });
  for (let spin = 0; spin < 12; spin++) {
    session.publish(Machine.spinStarted, { machine: 7, bet: 1000 });
    await new Promise((done) => setTimeout(done));
    session.publish(Machine.spinEnded, { machine: 7 });
    await new Promise((done) => setTimeout(done));
  }
  expect([keys, told]).toEqual([
    ['client_machine_open_time 7', 'client_spin_time 7'],
    ['METRIC', 'METRIC'],
  ]);
});
