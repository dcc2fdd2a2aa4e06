import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { Machines } from '../../../machine/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { timingOf } from '../../../stand-in/flags.ts';
import { count } from '../../../stand-in/goals.ts';
import { item } from '../../../stand-in/inventory.ts';
import { asPaid, deliver, ordersOn } from '../../../stand-in/sales.ts';
import { days, minutes, seasonAt } from '../../../stand-in/time.ts';
import { buy } from '../../../store/api.ts';
import type { PageOption } from '../../../store/pages/api.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { getCoinsAmount } from '../../../store/rewards/api.ts';
import { heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { PrizeCraze } from './api.ts';
import { tutorialType } from './help.ts';
import { isEmpty } from './model.ts';
import { prizeCrazeModule } from './module.ts';
import { buildPriceLabels } from './price-labels.ts';
import { PrizeCrazeServer, PrizeCrazeUpdated } from './server.ts';
import { eventOf, prizeCrazeStandIn } from './stand-in.ts';
import { loadPrizeCrazeSettings, reloadPrizeCrazeState, shownState } from './state.ts';

// With no factory, the module's functions become recording stubs, so a test can read which notices
// would have been queued.
vi.mock('../../../framework/widgets/notices.ts');
// Only `buy` is replaced; the rest of the store stays real.
vi.mock('../../../store/api.ts', async (real) => ({ ...(await real<object>()), buy: vi.fn<typeof buy>() }));
// Runs after a failed test too, so fake timers left on don't stall the next one, and recorded
// calls don't add up.
afterEach(() => void (vi.useRealTimers(), vi.restoreAllMocks(), vi.clearAllMocks()));

/** A player of level 12 on the first day of a season, who has completed so many missions. */
async function play(completed = 0, { isFirstFree = true } = {}) {
  const server = new GameServer(prizeCrazeStandIn, paymentPageStandIn);
  const { startsAt } = server.change((player) => ((player.level = 12), seasonAt(timingOf('prizeCraze')(player))));
  // Skips by a difference and not by a fixed time, so a test lands on the same point of a season
  // whatever the clock says when it starts.
  server.skip(startsAt + days(28) - clock.now());
  // Only the mission in progress takes a count, so the goals are fed in the order of the missions:
  // each one reached opens the next.
  const complete = (missions: number) =>
    server.change((player) =>
      eventOf(player)
        .missions.slice(0, missions)
        .forEach(({ counts, target }) => count(player, counts, target)),
    );
  complete(completed);
  // Set before the game starts, so the first state it loads already has the right lock on the
  // first prize.
  server.change((player) => (eventOf(player).missions[0]!.isFree = isFirstFree));
  const game = await startGame([prizeCrazeModule], server);
  await skipTutorial(game.session, tutorialType, 'Local');
  await reloadPrizeCrazeState(game.session);
  const shown = game.session.get(shownState);
  // Counted from the million the player starts with, so 0 means that nothing was paid.
  const coins = () => server.change((player) => player.coins - 1_000_000);
  const open = () => (game.session.publish(PrizeCraze.openArena), game.see('missionTxt'));
  // The arena counts as open while its button for claiming all is on the screen.
  const isOpen = () => game.screen.game.screen.find('claimAllBtn') !== undefined;
  return { ...game, server, complete, shown, coins, open, isOpen };
}

test('progress shows when the reels have told the spin, and late or repeated pushes never move it back', async () => {
  const { session, server, shown, say } = await play();
  const progress = () => shown.value.missions[0]!.progress;
  session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
  server.spin();
  server.spin();
  // Even a full reload doesn't show the two spins while the machine is still spinning.
  await reloadPrizeCrazeState(session, 'RELOAD');
  const whileSpinning = progress();
  session.publish(Machines.spinEnded, { machine: 7 });
  // The first push was made after one spin and tells a progress of 1. Coming again after the
  // reload, it must leave the 2 in place.
  say(PrizeCrazeUpdated.type, server.pushes[0]!.payload);
  expect([whileSpinning, progress()]).toEqual([0, 2]);
});

test('a claim pays once, under a double tap and when it is asked for again', async () => {
  const { open, tap, see, server, coins, shown } = await play(1);
  await open();
  // The button is fetched before the first tap, so that the second press reaches the same one even
  // if the row has changed by then.
  const button = (await see('collectBtn', 0)).press!;
  await tap('collectBtn', 0);
  button.begin();
  button.end();
  await expect.poll(() => shown.value.missions[0]!.status).toBe('FINISHED');
  // Asks the server directly, past the checks of the game. The mission is already claimed there,
  // so the answer is an empty list and not a refusal.
  const again = await server.ask(PrizeCrazeServer.claim, { uniqueId: shown.value.missions[0]!.uniqueId });
  // The first prize is 3 bets of 25,000, which makes 75,000.
  expect([coins(), again.rewardResults]).toEqual([75_000, []]);
});

test('a claim counts, too, when its answer tells only what was paid', async () => {
  const { open, tap, server, shown } = await play(1);
  server.answer('prize-craze/claim', () => {
    // The server's own record is changed as well, so a state loaded later would agree with the
    // claim.
    server.change((player) => (eventOf(player).missions[0]!.isClaimed = true));
    // There is no `update` here, so the new status can't come from the answer.
    return { rewardResults: [] };
  });
  await open();
  await tap('collectBtn', 0);
  await expect.poll(() => shown.value.missions[0]!.status).toBe('FINISHED');
});

test('claim all leaves the locked prizes, and the coins show only when the popup is collected', async () => {
  const { open, tap, see, session, shown } = await play(4);
  await open();
  await tap('claimAllBtn');
  await see('okBtn');
  // Read while the popup is still open. Had the coins shown already, the difference after the tap
  // would be 0.
  const before = session.get(wallet).shown;
  await tap('okBtn');
  // The three free prizes are 3, 5 and 8 bets: 16 times 25,000 is 400,000. The fourth mission is
  // completed but locked, so its 12 bets are missing.
  await expect.poll(() => session.get(wallet).shown - before).toBe(400_000);
  expect(shown.value.missions.slice(2, 5).map(({ status }) => status)).toEqual(['FINISHED', 'COMPLETED', 'IN_PROGRESS']);
});

test('a locked prize points at the offer; the arena stays during the purchase, which unlocks it', async () => {
  const { open, tap, see, back, server, shown, isOpen } = await play(1, { isFirstFree: false });
  await open();
  await expect.poll(async () => (await see('unlockOffer')).visible).toBe(true);
  await tap('collectBtn', 0);
  expect((await see('tooltipText')).text).toBe('prizeCraze_unlockFirst');
  // The server refuses a locked prize by itself, whatever the game lets the player tap.
  await expect(server.ask(PrizeCrazeServer.claim, shown.value.missions[0])).rejects.toThrow(/locked/);

  let finish = (_: never) => {};
  // This promise stays open until `finish` is called, which keeps the purchase under way for the
  // next steps.
  vi.mocked(buy).mockReturnValue(new Promise((done) => (finish = done)));
  await tap('buyBtn');
  // Neither the close button nor going back may leave the arena while the purchase is open; the
  // last check finds it still there.
  await tap('closeBtn');
  await back();
  // The delivery unlocks the event on the server first, and only then does the game hear that the
  // purchase is over.
  server.change((player) => deliver(player, ordersOn(player, 'PRIZE_CRAZE')[0]!));
  finish({ outcome: 'delivered' } as never);
  await expect.poll(async () => (await see('unlockOffer')).visible).toBe(false);
  expect([isOpen(), (await see('extraBenefitsBox')).state]).toEqual([true, 'hideExtraBenefitsBox']);
});

test('who pays on two devices gets the worth of the second payment, and nobody pays in the last minutes', async () => {
  const { server } = await play();
  // The order is taken while the offer still stands. Later there is none to take, but this one can
  // still be paid.
  const order = server.change((player) => ordersOn(player, 'PRIZE_CRAZE')[0]!);
  // Leaves too little time to buy, so the server lists no order any more.
  server.skip(days(3) - minutes(9));
  expect(server.change((player) => ordersOn(player, 'PRIZE_CRAZE'))).toEqual([]);
  const pay = () => server.change((player) => deliver(player, asPaid(player, order)));
  // The first payment unlocks the event and brings what was ordered. The second finds it unlocked
  // and is paid out in coins worth the 4.99.
  expect([pay(), pay()]).toEqual([order.items, [item(SkuId.COINS, coinsFor({ level: 12 }, 4.99))]]);
});

test('a season that ends closes its arena after a moment, and what was earned waits in the inbox', async () => {
  const { open, see, server, coins, isOpen } = await play(4);
  await open();
  // Only the timeouts are faked, so that the delay before closing can be stepped through exactly.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  server.skip(days(3));
  await vi.advanceTimersByTimeAsync(2400);
  expect([(await see('phase')).state, isOpen()]).toEqual(['ended', true]);
  // After 2400 ms the arena is still open in its `ended` phase, and 200 ms more must close it, so
  // the delay lies between 2400 and 2600 ms.
  await vi.advanceTimersByTimeAsync(200);
  vi.useRealTimers();
  await expect.poll(isOpen).toBe(false);
  // Two logins, as the second must not put the same prizes in the inbox again: one bonus of
  // 400,000 is expected, for the three free missions. The locked fourth is not in it.
  server.raise(LoggedIn, undefined);
  server.raise(LoggedIn, undefined);
  const waiting = server.change((player) => heldBonuses(player, 'PROMOTION').map(({ items }) => getCoinsAmount(items)));
  expect([coins(), waiting]).toEqual([0, [400_000]]);
});

// Without messages, what spins have brought comes all at once.
test.skipIf(isStranger('silent'))('the widget tells of each mission once, of the first completed one, and of all', async () => {
  const { leaveLobby, complete, shown } = await play();
  // The notice is the third argument of each call; its type is shortened to what follows the
  // feature's name.
  const notices = () => vi.mocked(addToShowingQueue).mock.calls.map(([, , { type }]) => type.replace('PrizeCraze', ''));
  leaveLobby();
  await expect.poll(notices).toEqual(['MissionStarted']);
  complete(8);
  await expect.poll(() => shown.value.missions[7]!.status).toBe('COMPLETED');
  // Eight missions start, one before and seven after the completions. Only the first completion
  // gets a notice of its own, and the one for all comes last.
  expect(notices()).toEqual(['MissionStarted', 'FirstMissionCompleted', ...Array(7).fill('MissionStarted'), 'AllMissionsCompleted']);
});

// Only `RELOAD` takes the missing event at its word; the other two keep the state they have.
test.each([
  ['CACHED', false],
  ['RELOAD_OPTIMISTIC', false],
  ['RELOAD', true],
] as const)('%s, when the server tells of no event: empty is %s', async (mode, becomesEmpty) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { session, server } = await play();
  server.answer('prize-craze/state', () => ({}));
  // `isEmpty` compares with the one `EMPTY` object, so a state that merely looks empty would not
  // pass.
  expect(isEmpty(await reloadPrizeCrazeState(session, mode))).toBe(becomesEmpty);
});

// The offset is kept between 0 and 15. What is missing or no number, such as the text '5', falls
// back to 3, and fractions stay.
test.each([
  [undefined, 3],
  [20, 15],
  [-2, 0],
  [7.5, 7.5],
  ['5', 3],
])('an offset of %j is %d minutes', async (sent, minutes) => {
  const server = new GameServer();
  server.answer('settings', () => ({ settings: { expirationOffsetMinutes: sent } }));
  expect(await loadPrizeCrazeSettings((await startGame([], server)).session)).toEqual({ expirationOffsetMinutes: minutes });
});

/**
 * These hold just the fields that the labels are built from, hence the cast below. In the last
 * row, one coupon on a benefit and one on the price count as several, so percentage and end date
 * both go.
 */
const discounted = { type: 'MAIN', skuId: SkuId.COINS, isDiscountApplied: true, discountPercentage: 40 };
const withCoupon = { type: 'ADDITIONAL', skuId: SkuId.GEMS, isCouponApplied: true, couponPercentage: 20, couponEndDate: 5 };
const priceCoupon = { hasPriceCoupon: true, priceModifiers: [{ type: 'STORE_COUPON', couponEndDate: 9 }] };
test.each([
  [{ benefits: [discounted, withCoupon] }, { discount: { percentage: 40 }, coupon: { percentage: 20, endDate: 5 } }],
  [{ benefits: [discounted, discounted] }, { discount: {} }],
  [{ benefits: [], ...priceCoupon }, { coupon: { endDate: 9 } }],
  [{ benefits: [withCoupon], ...priceCoupon }, { coupon: { isSeveral: true } }],
])('price labels %#', (option, labels) => expect(buildPriceLabels(option as unknown as PageOption)).toEqual(labels));
