/*
 * Checks which machines get fast spin, and what the machine is told as the player taps, leaves and
 * comes back.
 */
import { expect, test } from 'vitest';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Machines, MachineButtonSlot } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { fastSpinGate } from './model.ts';
import { fastSpin } from './module.ts';

const forced = { enabled: false, forceEnabled: true };
/**
 * One machine for each case: 1 is allowed, 2 is forced though not on the list, 3 is forced but
 * excluded, 4 is allowed but excluded, and 5 is on no list.
 */
const settings = { enabled: true, forceEnabled: false, machines: { 2: forced, 3: forced }, allowed: [1, 4], excluded: [3, 4] };

test.each([
  { enabled: true, machines: [1, 2] },
  { enabled: false, machines: [2] },
])('machines $machines have fast spin while "enabled" is $enabled', ({ enabled, machines }) => {
  expect([1, 2, 3, 4, 5].filter((machine) => fastSpinGate({ ...settings, enabled }, machine))).toEqual(machines);
});

test('the bolt explains itself until the player has said yes, and the next machine is as fast', async () => {
  const server = new GameServer();
  server.answer('settings', () => ({ settings }));
  const game = await startGame([fastSpin], server);
  const told: boolean[] = [];
  game.session.on(Machines.spinFast, ({ isFast }) => void told.push(isFast));
  // No machine is open in this test, so the question which one it is gets its answer here.
  answer(Machines, { current: () => ({ machine: 1, totalBet: 1, baseTotalBet: 1, betIndex: 0, totalBets: [1], maxTotalBet: 1 }) })(
    game.session,
  );
  const visit = game.session.child();
  offer(visit, MachineButtonSlot, game.screen);
  // Asks and is refused, asks again and is accepted, which turns it on; the last two taps turn it
  // off and on without a popup.
  for (const id of ['fastBtn', 'closeBtn', 'fastBtn', 'onBtn', 'fastBtn', 'fastBtn']) await game.tap(id);
  // Leaving tells `false` but keeps the saved choice, so the second visit begins with `true`.
  visit.end();
  offer(game.session, MachineButtonSlot, game.screen);
  await expect.poll(() => told).toEqual([false, true, false, true, false, true]);
});
