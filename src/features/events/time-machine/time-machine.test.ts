/*
 * Plays the time machine against a simulated server and checks both what the player sees and what
 * the server keeps. The tests with a screen start through enter, which prepares the player, starts
 * the game on one machine and collects the feature's events as lines in told. They then tap, move
 * the server's clock with skip and poll until the wanted lines or amounts arrive. The others ask
 * the server's player or the plain functions directly.
 */
import { expect, test, vi } from 'vitest';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Machines, MachineRightSlot } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { Refused } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { coinsForGem, economy } from '../../../stand-in/economy.ts';
import { deliver, ordersOn } from '../../../stand-in/sales.ts';
import { minutes } from '../../../stand-in/time.ts';
import { buy } from '../../../store/api.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { buysFrom } from '../../../store/testkit.ts';
import { TimeMachine } from './api.ts';
import { digitsOf, getBatteryStepByCharge } from './model.ts';
import { TimeMachineServer } from './server.ts';
import { timeMachineOf, timeMachineStandIn } from './stand-in.ts';

// Vitest lifts this call above the imports, so the code under test gets the same mocked buy. It
// has no implementation, so a test that buys must give it one.
vi.mock('../../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

const machine = 348;

/**
 * The battery is set before the game starts and the listeners are registered before the module
 * does, so no early event is missing from told.
 */
async function enter(battery: number, savedWin: number) {
  const server = new GameServer(timeMachineStandIn, paymentPageStandIn);
  server.change((player) => {
    player.level = 20;
    Object.assign(timeMachineOf(player, machine), { battery, savedWin });
  });
  const game = await startGame([], server);
  const current = { machine, totalBet: 5000, baseTotalBet: 5000, betIndex: 0, totalBets: [5000], maxTotalBet: 5000 };
  answer(Machines, { current: () => current })(game.session);
  offer(game.session, MachineRightSlot, game.screen);
  game.leaveLobby();
  const told: string[] = [];
  game.session.on(TimeMachine.rewarded, ({ rewardValue }) => told.push(`rewarded ${rewardValue}`));
  game.session.on(TimeMachine.timerElapsed, ({ batteryProgress }) => told.push(`charged to ${batteryProgress}`));
  game.session.on(TimeMachine.closed, () => told.push('closed'));
  const { startModule } = await import('../../../framework/feature.ts');
  const { timeMachine } = await import('./module.ts');
  await startModule(game.session, timeMachine);
  return { ...game, server, told };
}

test('a full battery brings the saved win once more, and then it is empty', async () => {
  const { session, server, tap, told } = await enter(100, 77_000);
  const before = server.change(({ coins }) => coins);
  await tap('timeMachineBtn');
  await tap('timeTravelBtn');
  await expect.poll(() => session.get(wallet).shown).toBe(before + 77_000);
  await tap('closeBtn');
  await expect.poll(() => told).toEqual(['rewarded 77000', 'closed']);
  expect(server.change((player) => timeMachineOf(player, machine))).toMatchObject({ battery: 0, savedWin: 0 });
});

test('an impatient player opens it once, and hears of it when the server does not answer', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { server, tap, see, told } = await enter(50, 0);
  await see('timeMachineBtn');
  // While this is true the state request is refused and the first tap ends in the error popup. The
  // lone 'closed' at the end shows that this attempt raised no event.
  let isDown = true;
  server.answer(TimeMachineServer.state.path, () => {
    if (isDown) throw new Refused('state', 500, 1);
    return { isValid: true, skinIndex: 7, batteryProgress: 50, timerEnd: 60_000 };
  });
  await tap('timeMachineBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  isDown = false;
  await tap('timeMachineBtn');
  await tap('closeBtn');
  await expect.poll(() => told).toEqual(['closed']);
});

test('the battery charges by itself, also under the eyes of the player', async () => {
  const { server, tap, see, told } = await enter(48, 0);
  await tap('timeMachineBtn');
  await see('savedWinTxt');
  // Six minutes take the charge from 48 to 52, past the border at 50, so the picture moves from
  // step 2 to step 3.
  server.skip(minutes(6));
  await expect.poll(() => told).toEqual(['charged to 52']);
  await expect.poll(async () => (await see('battery')).state).toBe('step_3');
});

test('the battery charges also where the first answer at the end of its time is lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { server, see, told } = await enter(48, 0);
  await see('timeMachineBtn');
  server.failOnce(TimeMachineServer.state.path);
  server.skip(minutes(6));
  // Each poll first moves the server's clock on by a second, so that a repeated request gets its
  // time.
  await expect.poll(() => (server.skip(1000), told[0])).toBe('charged to 52');
});

test('a charge goes to the battery beside which it was bought, whatever the other device plays meanwhile', async () => {
  const { server, tap } = await enter(50, 0);
  // The other device's spin comes between the tap and the purchase. If the charge went to the
  // machine played last, 375 would get the 40; expected is 50 + 40 = 90 on 348, and just 0.4 on
  // 375.
  vi.mocked(buy).mockImplementation((...order) => {
    server.spin({ machine: 375 });
    return buysFrom(server)(...order);
  });
  await tap('timeMachineBtn');
  await tap('buyBtn');
  await expect.poll(() => server.change((player) => [machine, 375].map((id) => timeMachineOf(player, id).battery))).toEqual([90, 0.4]);
});

// At 20 the offer is 40 for 15, though 80 are missing. At 88 only 12 are missing and the price
// shrinks with them: 12 × 15 / 40 = 4.5, sold for 5.
test.each([
  { battery: 20, sold: [[15, 40]] },
  { battery: 88, sold: [[5, 12]] },
  { battery: 100, sold: [] },
])('of a battery at $battery %, no more is sold than is missing', ({ battery, sold }) => {
  const server = new GameServer(timeMachineStandIn);
  const offers = server.change((player) => {
    player.level = 20;
    Object.assign(timeMachineOf(player, machine), { battery });
    return ordersOn(player, 'TIME_MACHINE_BATTERY');
  });
  expect(offers.map(({ cost, items }) => [cost, items[0]!.skuData.amount])).toEqual(sold);
});

test.each([20, 39, 40, 120])('at level %i no bet makes a bought battery bring more than it costs', (level) => {
  const server = new GameServer(timeMachineStandIn);
  server.change((player) => void (player.level = level));
  const bet = economy.bets.findLast((one) => one.level <= level)!.bet;
  server.spin({ machine, bet, win: 500 * bet });
  const [coins, saved] = server.change((player) => {
    Object.assign(timeMachineOf(player, machine), { battery: 0 });
    let gems = 0;
    // The offers are asked for anew after each delivery, as their size depends on what is still
    // missing. The loop ends when a full battery leaves none.
    for (let [order] = ordersOn(player, 'TIME_MACHINE_BATTERY'); order; [order] = ordersOn(player, 'TIME_MACHINE_BATTERY')) {
      gems += order.cost;
      deliver(player, order);
    }
    return [gems * coinsForGem(player), timeMachineOf(player, machine).savedWin] as const;
  });
  // At 1 a full charge costs exactly the win it brings back, and below 1 buying it would be a
  // profit. The second bound keeps the price under 1.2 times that win.
  expect(coins / saved).toBeGreaterThanOrEqual(1);
  expect(coins / saved).toBeLessThan(1.2);
});

test('the clock shows no days, and a charge belongs to the next step', () => {
  const hour = 3_600_000;
  // 25 h 1 min 1 s loses its whole day and reads 01:01:01, while 59,999 ms is cut to 59 seconds,
  // not rounded up.
  expect([25 * hour + 61_000, 59_999].map(digitsOf)).toEqual(['010101', '000059']);
  // A step includes its upper end: 25 is still step 1 and 26 is step 2. Zero has a step to itself,
  // and 130 stays at 4.
  expect([0, 1, 25, 26, 100, 130].map(getBatteryStepByCharge)).toEqual([0, 1, 1, 2, 4, 4]);
});
