import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Unreachable } from '../../runtime/server.ts';
import { Chips, ChipsServer, newChips, noChips, totalNumberOfChips } from './api.ts';
import { chipsModule } from './module.ts';
import { chipsStandIn, collectChips, names, spendChips } from './stand-in.ts';

const machine = 461;

async function enter() {
  const server = new GameServer(chipsStandIn);
  const { session } = await startGame([chipsModule], server);
  return { server, session, chips: session.get(newChips) };
}

test('chips are new until the player has seen them, at their own machine only', async () => {
  const { server, chips } = await enter();
  const log: unknown[] = [chips.hasNewData(machine)];
  server.change((player) => collectChips(player, machine, { amount: 2, bet: 1000 }));
  await expect.poll(() => chips.hasNewData(machine)).toBe(true);
  log.push(chips.hasNewData(7), chips.getNewChips(7));
  chips.setAverageBet(machine, 1500);
  const seen = chips.getNewChips(machine);
  chips.syncData(machine);
  log.push([seen.chipsAmount, seen.averageBet], chips.hasNewData(machine));
  server.change((player) => collectChips(player, machine, { additional: 3, bet: 1000 }));
  await expect.poll(() => chips.hasNewData(machine)).toBe(true);
  log.push(totalNumberOfChips(chips.getNewChips(machine)), seen.additionalChips);
  expect(log).toEqual([false, false, noChips, [2, 1500], false, 5, 0]);
});

test('chips that come without their bet keep the one that is known', async () => {
  const { chips } = await enter();
  chips.add(machine, { ...noChips, chipsAmount: 1, averageBet: 700 });
  chips.add(machine, { ...noChips, chipsAmount: 2 });
  expect(chips.getNewChips(machine)).toMatchObject({ chipsAmount: 2, averageBet: 700 });
});

test('a table takes the additional chips, too, and none that the player lacks', async () => {
  const { server } = await enter();
  server.change((player) => collectChips(player, machine, { amount: 2, additional: 1, bet: 1000 }));
  server.change((player) => spendChips(player, machine, 3));
  expect(() => server.change((player) => spendChips(player, machine, 1))).toThrow('There are no 1 chips');
  expect(await server.ask(ChipsServer.getState, { machineId: machine })).toMatchObject({ chipsAmount: 0, additionalChips: 0 });
});

names('TEST_POOL', (_, at) => (at === machine ? 120_000 : undefined));
names('TEST_MISSION', () => ({ missionId: 3, spinLimit: 20 }));

test.each([
  { why: 'a number, sent as its text', ask: ['TEST_POOL'], machineId: machine, data: { TEST_POOL: '120000' } },
  { why: 'a record of texts', ask: ['TEST_MISSION', 'LOST'], data: { TEST_MISSION: { missionId: '3', spinLimit: '20' } } },
  { why: 'nothing at another machine', ask: ['TEST_POOL'], machineId: 7, data: undefined },
])('values under a name: $why', async ({ ask, machineId, data }) => {
  const { session } = await enter();
  const raw = await session.ask(ChipsServer.getRawDataByNativeName, { names: ask, machineId });
  expect({ data: raw?.data }).toMatchObject({ data });
});

test.each([
  { why: 'a text', answer: { data: { POOL: '5000' } }, amount: 5000 },
  { why: 'a number', answer: { data: { POOL: 5000 } }, amount: 5000 },
  { why: 'nothing kept', answer: null, amount: 0 },
  { why: 'no data', answer: {}, amount: 0 },
])('a prize pool that comes as $why', async ({ answer, amount }) => {
  const { server, session } = await enter();
  server.answer('chips/raw', () => answer);
  expect(await session.ask(Chips.getStateAmount, { machineId: machine, stateKey: 'POOL' })).toEqual({ amount });
});

test('a prize pool that cannot be read is not an empty one', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { server, session } = await enter();
  server.answer('chips/raw', () => Promise.reject(new Unreachable()));
  expect(await session.ask(Chips.getStateAmount, { machineId: machine, stateKey: 'POOL' })).toBeUndefined();
  errors.mockRestore();
});
