import { expect, test, vi } from 'vitest';
import { Touch, Touches } from '../../engine/input/touch.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Machines, MachineRightSlot } from '../../machine/api.ts';
import { answer } from '../../runtime/bus.ts';
import { clock } from '../../runtime/clock.ts';
import { reader } from '../../runtime/record.ts';
import { Unreachable } from '../../runtime/server.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { Bought } from '../../stand-in/events.ts';
import { item } from '../../stand-in/inventory.ts';
import { hours, seasonAt } from '../../stand-in/time.ts';
import { GlimStore } from '../../store/api.ts';
import { getCoinsAmount } from '../../store/rewards/api.ts';
import { UserBonusServer } from '../../store/user-bonuses/server.ts';
import { heldBonuses, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { Cashback } from './api.ts';
import { countdownText } from './countdown.ts';
import { cashback } from './module.ts';
import { cashbackStandIn } from './stand-in.ts';
import { CashbackRecord, statusFrom } from './status.ts';

const bet = { betIndex: 0, baseTotalBet: 1000, totalBet: 1000, totalBets: [1000], maxTotalBet: 1000 };

async function sitDown() {
  const server = new GameServer(cashbackStandIn);
  server.change((player) => (player.level = 12));
  const game = await startGame([cashback], server);
  const opened: unknown[] = [];
  answer(Machines, { current: () => ({ machine: 7, ...bet }) })(game.session);
  answer(GlimStore, { open: (_, request) => (opened.push(request), {}) })(game.session);
  game.leaveLobby();
  offer(game.session, MachineRightSlot, game.screen);
  await game.see('cashbackBtn');
  return { ...game, server, opened, stateOf: async (id: string) => (await game.see(id)).state };
}

test('a payback begins with a purchase, grows with lost bets, and waits in the inbox when its hour is over', async () => {
  const { server, see, tap, stateOf, opened } = await sitDown();
  server.skip(seasonAt({ days: 1 }).endsAt - clock.now()); // all of it on one day: each day pays back a little, too
  await tap('cashbackBtn');
  await tap('tooltipBtn');
  expect([await stateOf('cashbackTooltip'), opened]).toMatchObject([
    'ShowTooltipPromo',
    [{ tab: 'COINS', activationSource: 'CashbackInSlot' }],
  ]);

  server.raise(Bought, { pageType: 'COINS_V2', optionId: 1, currency: 'MONEY', cost: 4.99, items: [item(SkuId.COINS, 5)] });
  await expect.poll(() => stateOf('timerContainer')).toBe('ShowTimer');
  server.spin({ bet: 200_000 });
  await tap('cashbackBtn');
  await expect.poll(async () => (await see('secondLineCoinsAmountTxt')).text).toBe('10K');
  server.skip(hours(1));
  await expect.poll(() => stateOf('timerContainer')).toBe('HideTimer');
  const waiting = server.change((player) => heldBonuses(player, 'CASHBACK'));
  expect(waiting.map(({ items }) => getCoinsAmount(items))).toEqual([10_000]);
});

test('who opens the inbox finds the cashback of an hour and of a day that are over, without another spin', async () => {
  const server = new GameServer(userBonusStandIn);
  const inboxAfter = async (ms: number) => {
    server.skip(ms);
    return (await server.ask(UserBonusServer.list)).bonuses.map(({ coins }) => coins);
  };
  server.change((player) => (player.level = 12));
  server.skip(seasonAt({ days: 1 }).endsAt - clock.now());
  server.raise(Bought, { pageType: 'COINS_V2', optionId: 1, currency: 'MONEY', cost: 4.99, items: [item(SkuId.COINS, 5)] });
  server.spin({ bet: 200_000 });
  expect([await inboxAfter(0), await inboxAfter(hours(1)), await inboxAfter(hours(23))]).toEqual([[], [10_000], [10_000, 2000]]);
});

test.each(['MONEY', 'GLIM_BUCKS'] as const)('coins that are bought with %s switch the payback on', async (currency) => {
  const { server, stateOf } = await sitDown();
  server.raise(Bought, { pageType: 'COINS_V2', optionId: 1, currency, cost: 4.99, items: [item(SkuId.COINS, 5)] });
  await expect.poll(() => stateOf('timerContainer')).toBe('ShowTimer');
});

test('while the server gives no answer the panel stays, and its ended timer asks now and then', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { server, settle, stateOf } = await sitDown();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  server.raise(Bought, { pageType: 'COINS_V2', optionId: 1, currency: 'MONEY', cost: 4.99, items: [item(SkuId.COINS, 5)] });
  await settle();
  const before = await stateOf('timerContainer');
  const send = vi.spyOn(server, 'send').mockRejectedValue(new Unreachable('No network'));
  server.skip(hours(1));
  const pass = async (ms: number) => (await vi.advanceTimersByTimeAsync(ms), await settle());
  for (let second = 0; second < 5; second++) await pass(1000);
  expect([before, await stateOf('timerContainer'), send.mock.calls.length]).toEqual(['ShowTimer', 'ShowTimer', 1]);
  send.mockRestore();
  for (let second = 0; second < 5; second++) await pass(1000);
  expect(await stateOf('timerContainer')).toBe('HideTimer');
});

test('a spin whose free spins have won has not lost, though the last of them brought nothing', async () => {
  const { session, server, stateOf } = await sitDown();
  server.skip(seasonAt({ days: 1 }).endsAt - clock.now());
  const play = async (...wins: number[]) => {
    session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
    for (const win of wins) session.publish(Machines.answered, { machine: 7, win, bet: 1000 });
    session.publish(Machines.spinEnded, { machine: 7 });
    return stateOf('balanceAnimation');
  };
  const still = await play(0, 5000, 0);
  expect(await play(0)).not.toBe(still);
});

test('the balance grows with lost spins, for which nothing is asked', async () => {
  const { server, see, tap } = await sitDown();
  const asked = vi.spyOn(server, 'send');
  server.spin({ bet: 500_000 });
  await tap('cashbackBtn');
  await expect.poll(async () => (await see('cashbackAmountTxt')).text).toBe('5K');
  expect(asked).not.toHaveBeenCalled();
});

test('a second tap closes the tooltip; a spin closes it only after a while', async () => {
  const { session, tap, stateOf } = await sitDown();
  const states: unknown[] = [];
  for (const _ of [1, 2, 3]) states.push((await tap('cashbackBtn'), await stateOf('cashbackTooltip')));
  session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
  states.push(await stateOf('cashbackTooltip'));
  clock.skipped += 3000;
  session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
  states.push(await stateOf('cashbackTooltip'));
  clock.skipped -= 3000;
  expect(states).toEqual(['ShowTooltipPromo', 'HideTooltipPromo', 'ShowTooltipPromo', 'ShowTooltipPromo', 'HideTooltipPromo']);
});

test('a touch elsewhere closes the tooltip, one on it does not', async () => {
  const { session, see, tap, stateOf } = await sitDown();
  await tap('cashbackBtn');
  clock.skipped += 3000;
  const touchAt = async ({ x, y }: Vector2D) => (session.get(Touches).began.emit(new Touch(0, x, y, 0)), stateOf('cashbackTooltip'));
  const { x, y, width, height } = (await see('cashbackTooltip')).bounds();
  const states = [await touchAt({ x: x + width / 2, y: y + height / 2 }), await touchAt({ x: x - 5, y: y - 5 })];
  clock.skipped -= 3000;
  expect(states).toEqual(['ShowTooltipPromo', 'HideTooltipPromo']);
});

test('others can ask for it, and get the empty one when there is none of a kind', async () => {
  const { session, server } = await sitDown();
  const answers = [
    await session.ask(Cashback.isAvailable, { gameId: 7 }),
    (await session.ask(Cashback.byType, { type: 'GORILLA' })).remainingCashbacks,
  ];
  server.answer('status', () => ({ cashbacks: [] }));
  expect([...answers, await session.ask(Cashback.isAvailable, { gameId: 7 })]).toEqual([{ isAvailable: true }, -1, { isAvailable: false }]);
});

const record = (type: string, more = {}) => reader(CashbackRecord)({ type, available: true, expireIn: 1, ...more });
test.each([
  { given: [], panel: 'UNKNOWN' },
  { given: [record('GORILLA')], panel: 'UNKNOWN' },
  { given: [record('REGULAR_CASHBACK'), record('PAYBACK', { machines: [8] })], panel: 'ONLY_REGULAR_CASHBACK' },
  { given: [record('PAYBACK', { available: false })], panel: 'ONLY_DISABLED_PAYBACK' },
  { given: [record('REGULAR_CASHBACK'), record('PAYBACK')], panel: 'REGULAR_CACHBACK_AND_ACTIVE_PAYBACK' },
  { given: [record('PAYBACK'), record('GOLDEN_BONUS')], panel: 'ONLY_GOLDEN_BONUS' },
])('machine 7 shows $panel', ({ given, panel }) => expect(statusFrom(given, 7).panelType).toBe(panel));

test.each([
  { left: 3_725_000, text: '01:02:05' },
  { left: 90_061_999, text: '01:01:01' },
  { left: -1, text: '00:00:00' },
])('$left ms are $text', ({ left, text }) => expect(countdownText(left)).toBe(text));
