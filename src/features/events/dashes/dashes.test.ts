import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Machine } from '../../../machine/api.ts';
import { machineActivitySync } from './api.ts';

const calm = {
  areFreespinsActive: false,
  areRespinsActive: false,
  areAnyBonusesActive: false,
  areAnyMinigamesActive: false,
  areAnyModulesMinigameActive: false,
  areAnyPopupsLeft: false,
  isReelsStopped: true,
};

test('what waits for the machine waits for its bonus, and for its popups', async () => {
  const { session } = await startGame([], new GameServer());
  const settled = machineActivitySync(session);
  const log: string[] = [];
  session.publish(Machine.spinStarted, { machine: 7, bet: 1000 });
  const waiting = settled(session).then(() => log.push('on'));
  for (const now of [{ areAnyBonusesActive: true }, { areAnyPopupsLeft: true }, { areFreespinsActive: true }]) {
    session.publish(Machine.activities, { ...calm, ...now });
    await session.delay(0);
    log.push(Object.keys(now)[0]!);
  }
  await waiting;
  expect(log).toEqual(['areAnyBonusesActive', 'areAnyPopupsLeft', 'on', 'areFreespinsActive']);
});
