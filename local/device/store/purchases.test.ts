/*
 * Runs purchases from the tap to the delivered coins against a simulated game server and a
 * simulated till, and breaks one of the two at a chosen moment. `play` wires them to a started
 * game and hands out `sell`, which buys, and `gained`, which reads the coins on the server. Most
 * tests change `till` or `server` between two calls of `sell` and then compare the outcome, the
 * balance and what is still noted or unfinished. The limits in `patience` are shared by the tests
 * of the module, so whoever shortens one puts it back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startModule } from '../../../src/framework/feature.ts';
import { holdInterruptions } from '../../../src/framework/screen/interrupt.ts';
import { GameServer, startGame } from '../../../src/framework/testkit.ts';
import { INetwork } from '../../../src/net/network.ts';
import { IGameSession } from '../../../src/net/session.ts';
import { answer } from '../../../src/runtime/bus.ts';
import { days, minutes } from '../../../src/runtime/durations.ts';
import { provide } from '../../../src/runtime/inject.ts';
import { type Call, Unreachable } from '../../../src/runtime/server.ts';
import { SkuId } from '../../../src/runtime/server/kinds.ts';
import { IGamerSettings } from '../../../src/runtime/settings.ts';
import { Signal } from '../../../src/runtime/signal.ts';
import { wallet } from '../../../src/runtime/wallet.ts';
import { amountOf, grant, item } from '../../../src/stand-in/inventory.ts';
import { sells } from '../../../src/stand-in/sales.ts';
import { buy, DEFAULT_OFFER_TRIGGER, GlimStore, Payments, type PurchaseRequest, settleOrder, whatOf } from '../../../src/store/api.ts';
import { currencyStandIn } from '../../../src/store/balance/stand-in.ts';
import { patience } from '../../../src/store/billing/patience.ts';
import { translatedStores } from '../../../src/store/billing/plugin-bridge.ts';
import { seal } from '../../../src/store/billing/receipts.stand-in.ts';
import { IStorefront } from '../../../src/store/billing/stores.ts';
import { ExternalPayments } from '../../../src/store/external/api.ts';
import { getPaymentPageByType } from '../../../src/store/pages/api.ts';
import { paymentPageStandIn } from '../../../src/store/pages/stand-in.ts';
import { composeResult, loadPrices, paymentService, priceOf } from '../../../src/store/payments/api.ts';
import { payments } from '../../../src/store/payments/module.ts';
import { InternalPaymentServer, PaymentProviderServer, PaymentServer } from '../../../src/store/payments/server.ts';
import { paymentStandIn } from '../../../src/store/payments/stand-in.ts';
import { allForeign, place } from '../foreign.ts';
import { stores } from './stores.ts';
import { type Outcome, type Sale, Till } from './till.ts';

// `sell` picks from these by index: option 0 costs money and brings 500 coins, option 1 costs 30
// gems and brings 70. The balances expected below follow from these numbers.
sells('COINS_V2', [
  { cost: 4.99, items: [item(SkuId.COINS, 500), item(SkuId.MGAP_PAID)] },
  { cost: 30, currency: 'GEMS', items: [item(SkuId.COINS, 70)] },
]);
// Set once for the whole module: `afterEach` gives back timers and globals, but not these spies.
for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * Loses or spoils the answers to updates. Without `isVerifying` the call is noted in `sent` but
 * fails before the game server sees it, so nothing is delivered. With `isGarbling` the game server
 * does its work first and only the answer is replaced.
 */
class Server extends GameServer {
  readonly sent: Call[] = [];
  isVerifying = true;
  isGarbling = false;
  constructor() {
    super(paymentPageStandIn, paymentStandIn, currencyStandIn);
  }
  override async send(call: Call) {
    this.sent.push(call);
    if (!this.isVerifying && call.path.endsWith('update')) throw new Unreachable('down');
    const answer = await super.send(call);
    if (!this.isGarbling || !call.path.endsWith('update')) return answer;
    // The status still says that the purchase is complete, but of the details only a bare `skuId`
    // is left.
    return { ...answer, payload: { status: 'COMPLETED', transactionInfo: { skuId: 'COINS' } } };
  }
}

type Ask = Outcome | (() => Promise<Outcome>);
/**
 * Puts a till, the plugins of `market` and a player into a fresh game before the payments module
 * starts. `ask` decides how each sheet ends: a word gives the same end each time, a function can
 * change its mind between purchases. `faults` overwrites members on each plugin of that market,
 * whatever the plugin's name.
 */
async function play(ask: Ask = 'success', market: keyof typeof stores = 'googleplay', faults: object = {}, isForeign = false) {
  const server = new Server();
  const game = await startGame([], server);
  const { session } = game;
  let sales: readonly Sale[] = [];
  const around = { name: 'Store', currency: 'EUR', sales: { get: () => sales, set: (all: readonly Sale[]) => (sales = all) } };
  // Each sale gets the same id, `order`. The test of refused receipts counts on it when it seals a
  // receipt for the order already used.
  const till = new Till({ ...around, ask: typeof ask === 'string' ? async () => ask : ask, crash() {}, newId: () => 'order' });
  const own = stores[market][1](till);
  for (const plugin of Object.values(own)) Object.assign(plugin, faults);
  const scope = {};
  // For an app of somebody else the plugins are not handed over directly: they become globals, and
  // `translatedStores` has to find them there. So the globals must be stubbed before it is called.
  if (isForeign) place(allForeign(own), scope);
  for (const [name, value] of Object.entries(scope)) vi.stubGlobal(name, value);
  const plugins = isForeign ? translatedStores() : own;
  const player = { userId: '7', sessionId: 'session', renewed: new Signal() } as unknown as IGameSession;
  // The storefront and the player have to be in the scope before `startModule`, which starts the
  // payments on this session.
  session.scope.add(
    provide(IStorefront, () => ({ market, plugins })),
    provide(IGameSession, () => player),
  );
  await startModule(session, payments);
  const { options } = (await getPaymentPageByType(session, 'COINS_V2'))!;
  const sell = (request: Partial<PurchaseRequest> = {}, option = 0, host = session) =>
    buy(host, options[option]!, { source: 'IN_APP', ...request });
  // Reads the server's balance, not the one on the screen, and takes off the 1,000,000 coins a
  // player starts with. The callback only reads, so asking changes nothing.
  const gained = () => server.change((player) => player.coins) - 1_000_000;
  return { ...game, server, till, options, sell, gained };
}

// The purchase is not awaited at first, as its popup has to be collected before the end is looked
// at. The wallet on the screen stays at 1,000,000 while the popup is open and shows 1,000,500
// after the tap.
test('a purchase is celebrated, counts up only when collected, and is tracked once', async () => {
  const { session, sell, tap, see, till, told, options } = await play();
  await loadPrices(session, options);
  const result = sell();
  await see('collectBtn');
  const shown = session.get(wallet).shown;
  await tap('collectBtn');
  expect([shown, await result, session.get(wallet).shown]).toMatchObject([
    1_000_000,
    { outcome: 'delivered', status: 'COMPLETED' },
    1_000_500,
  ]);
  // The price shown is the store's €5.49, not the 4.99 of the payment page, because `loadPrices`
  // has asked the store.
  expect([till.unfinished(), told.filter((name) => name === 'PAYMENT_SUCCESS').length, priceOf(session, options[0]!)]).toEqual([
    [],
    1,
    '€5.49',
  ]);
  expect(composeResult(options[0]!, SkuId.COINS)).toMatchObject({ purchasedAmount: 500, additionalInfo: { needStartMgap: true } });
});

test('the requests carry their fields as the payment server reads them', async () => {
  const { sell, server } = await play('success', 'amazon');
  await sell({ popups: 'NO_POPUPS', params: { gameId: 'g' } });
  // The first two calls with `transaction` in their path are the one that creates the ticket and
  // the one that brings the receipt.
  const [create, update] = server.sent.filter(({ path }) => path.includes('transaction')).map(({ args }) => args);
  // Comparing the list of keys also fixes their order and lets no further field slip in.
  expect(Object.keys(create!)).toEqual([
    'apiVersion',
    'paymentPageId',
    'paymentOptionId',
    'pageAttributeId',
    'transactionSourceTypeId',
    'gameId',
  ]);
  expect(update).toMatchObject({
    apiVersion: '2.1',
    recovery: 'false',
    paymentTypeId: '1',
    transactionTicket: '1000001',
    amazonUserId: 'ann',
  });
});

test.each<[Outcome, string, string]>([
  ['error', 'failed', 'payments_failed'],
  ['pending', 'pending', 'payments_pending'],
])('when the store says %s, the purchase has %s', async (outcome, expected, text) => {
  const { sell, see, tap, gained } = await play(outcome);
  const result = sell();
  const said = (await see('descriptionTxt')).text;
  await tap('okBtn');
  expect([said, (await result).outcome, gained()]).toEqual([text, expected, 0]);
});

// The sheet reads `outcome` anew each time it is asked, so the same till first cancels and then
// sells. The 500 coins therefore come from the second purchase alone.
test.each(['appstore', 'googleplay', 'galaxy', 'amazon', 'pras'] as const)('an app of somebody else sells from %s', async (market) => {
  let outcome: Outcome = 'cancel';
  const { session, options, sell, till, tap, gained } = await play(async () => outcome, market, {}, true);
  const closed = await sell({ popups: 'NO_POPUPS' });
  outcome = 'success';
  await loadPrices(session, options);
  const delivered = sell();
  await tap('collectBtn');
  const seen = [closed.status, (await delivered).status, gained(), priceOf(session, options[0]!), till.unfinished()];
  expect(seen).toEqual(['CANCELED', 'COMPLETED', 500, '€5.49', []]);
});

test('a closed sheet shows nothing, keeps nothing and cancels its ticket', async () => {
  const { session, sell, server } = await play('cancel');
  expect([(await sell()).status, session.get(paymentService).storage.all]).toEqual(['CANCELED', []]);
  // The cancellation is sent without the purchase waiting for it, so the test has to poll for the
  // call.
  await expect.poll(() => server.calls.at(-1)).toContain('cancelTransaction');
});

test('what is paid while the server is down is pending, also for a second tap, and comes when the network is back', async () => {
  const { session, sell, server, tap, till, gained, events } = await play();
  server.isVerifying = false;
  const first = await sell({ popups: 'NO_POPUPS' });
  // The second tap is for the same thing and gets the first ticket back. The other offer has the
  // same price, hence the same product in the store, and is refused while that product is
  // unfinished. The till holds one sale, so neither of the two taps has paid again.
  const [second, other] = [await sell({ popups: 'NO_POPUPS' }), await sell({ popups: 'NO_POPUPS', what: 'another at this price' })];
  const { transactionId } = first;
  expect([first, second, other.payment, till.unfinished().length, gained()]).toMatchObject([
    { outcome: 'pending', status: 'COMPLETED' },
    { outcome: 'pending', transactionId },
    { error: 'PRODUCT_IS_UNFULFILLED' },
    1,
    0,
  ]);
  server.isVerifying = true;
  // Listening starts before the network signal, or a recovery that is quick could be missed.
  const recovered = session.next(Payments.purchaseRecovered);
  const before = events.length;
  (session.get(INetwork).changed as Signal).emit();
  await tap('collectBtn');
  expect([(await recovered).extra.transactionId, gained()]).toEqual([first.transactionId, 500]);
  // Or whoever counts purchases would count this one twice.
  const flows = events.slice(before).flatMap(([, fields]) => ('flow' in fields ? [fields.flow] : []));
  // However many events carry a flow, the recovery must be the only one named.
  expect([...new Set(flows)]).toEqual(['recovery']);
});

test.each([false, true])(
  'what waits for cash or a parent is on its way for a day, and nothing else of that price (an app of somebody else: %s)',
  async (isForeign) => {
    const { sell, server, till } = await play('pending', 'googleplay', {}, isForeign);
    const first = await sell({ popups: 'NO_POPUPS' });
    const [second, other] = [await sell({ popups: 'NO_POPUPS' }), await sell({ popups: 'NO_POPUPS', what: 'another at this price' })];
    // From here on a sheet that opens is closed by the player. The last purchase can end as
    // `closed` only if it has reached the store again, which shows that the first order stopped
    // blocking it after a day.
    till.buy = async () => ({ code: 'USER_CANCELED' });
    server.skip(days(1));
    const { transactionId } = first;
    expect([first, second, other, await sell({ popups: 'NO_POPUPS' })]).toMatchObject([
      { outcome: 'pending' },
      { outcome: 'pending', transactionId },
      { outcome: 'failed', payment: { error: 'PRODUCT_IS_PENDING' } },
      { outcome: 'closed' },
    ]);
  },
);

test('other offers of that price have never been ordered, also where the store lists what waits', async () => {
  // The payload carries 1000001, the ticket of the first purchase, and the product is the one both
  // offers share. So the entry belongs to the first offer, and the other one must not take it for
  // its own order.
  const purchaseData = JSON.stringify({
    productId: 'glimmerbay_499',
    developerPayload: '1000001',
    purchaseToken: 'order',
    purchaseState: 4,
  });
  const listed: object[] = [];
  const { sell } = await play('pending', 'googleplay', { purchases: async (type: string) => (type === 'inapp' ? listed : []) });
  await sell({ popups: 'NO_POPUPS' });
  // The plugin returns this same array, so the store begins to list the purchase only now, after
  // the first tap.
  listed.push({ purchaseData, signature: 'signed' });
  const taps = [await sell({ popups: 'NO_POPUPS' }), await sell({ popups: 'NO_POPUPS', what: 'another at this price' })];
  expect(taps).toMatchObject([{ outcome: 'pending' }, { outcome: 'failed', payment: { error: 'PRODUCT_IS_PENDING' } }]);
});

test('a screen that closes under the sheet stops nothing, and a second tap meanwhile buys nothing', async () => {
  let [open, close] = [() => {}, (_: Outcome) => {}];
  const opened = new Promise<void>((done) => (open = done));
  // `close` is set before `open()` runs, so whoever has awaited `opened` holds the function that
  // really closes the sheet. The functions assigned above are only there until the promises
  // replace them.
  const { session, sell, tap, gained } = await play(() => new Promise((done) => ((close = done), open())));
  const screen = session.child();
  // The screen ends before its purchase does, so a rejection of this promise is swallowed. What
  // counts is that the coins still arrive by way of the surviving session.
  sell({}, 0, screen).catch(() => {});
  await opened;
  const second = await sell({ overlay: false });
  screen.end();
  close('success');
  await tap('collectBtn');
  expect([second.outcome, gained()]).toEqual(['closed', 500]);
});

test('a store that never answers keeps nobody from buying, and what it sells late is delivered', async () => {
  const { session, sell, till, tap, gained } = await play();
  const buyAtTill = till.buy.bind(till);
  let answerLate = () => {};
  // The order waits until `answerLate` is called; only then does the real till sell it and answer.
  // `buyAtTill` is bound beforehand, as `till.buy` is overwritten here.
  till.buy = (...order) => new Promise((done) => (answerLate = () => void buyAtTill(...order).then(done)));
  // The purchase gives up on the sheet almost at once and ends as `pending`. The old limit returns
  // before the late answer, so that later sheets get their full time.
  patience.sheet = 1;
  const stuck = await sell({ popups: 'NO_POPUPS' });
  patience.sheet = 180_000;
  answerLate();
  await session.next(Payments.purchaseRecovered);
  await tap('collectBtn');
  till.buy = async () => ({ code: 'ERROR' });
  // The last purchase ends as `failed`, the till's own answer by then. It has thus reached the
  // store and was not held up by the one that got stuck.
  expect([stuck.outcome, gained(), (await sell({ popups: 'NO_POPUPS' })).outcome]).toEqual(['pending', 500, 'failed']);
});

test.each([
  ['sells all the same', {}, 'COMPLETED'],
  ['says itself that it does not sell', { buy: async () => ({ code: 'BILLING_UNAVAILABLE' }) }, 'RESTRICTED_BY_CLIENT'],
])('a store that does not answer before the purchase %s', async (_, faults, status) => {
  patience.answer = 1;
  // `connect` never settles, so only the shortened `patience.answer` lets the purchase go on to
  // `buy`, whose answer then decides the status.
  const { sell } = await play('success', 'googleplay', { connect: () => new Promise(() => {}), ...faults });
  const sold = await sell({ popups: 'NO_POPUPS' });
  patience.answer = 20_000;
  expect(sold.status).toBe(status);
});

test('two quick taps on a price in gems are charged once', async () => {
  const { sell, server, gained } = await play();
  server.change((player) => grant(player, [item(SkuId.GEMS, 100)]));
  // Both purchases start before either is awaited. The second ends as `closed`, and the coins grow
  // by 70, not by 140.
  const results = await Promise.all([sell({ popups: 'NO_POPUPS' }, 1), sell({ popups: 'NO_POPUPS' }, 1)]);
  expect([results.map(({ outcome }) => outcome), gained()]).toEqual([['delivered', 'closed'], 70]);
});

test.each(['request', 'answer'])(
  'when the %s of a purchase for gems gets lost, the second tap gets what the first has ordered',
  async (lost) => {
    const { session, sell, server, tap, gained } = await play();
    server.change((player) => grant(player, [item(SkuId.GEMS, 100)]));
    // With the request lost the server has charged nothing yet, and the second tap does it. With
    // the answer lost the charge is done, and the second tap only fetches it. Either way 100 gems
    // become 70, one charge of 30, and no order stays noted.
    if (lost === 'request') server.failOnce(InternalPaymentServer.update.path);
    else server.meanwhile(InternalPaymentServer.update.path, () => Promise.reject(new Unreachable('lost')));
    const [first] = await Promise.all([sell({}, 1), tap('okBtn')]);
    const [second] = await Promise.all([sell({}, 1), tap('okBtn')]);
    const gems = server.change((player) => amountOf(player, SkuId.GEMS));
    expect([first.outcome, second.outcome, gems, gained(), session.get(paymentService).storage.all]).toEqual([
      'pending',
      'delivered',
      70,
      70,
      [],
    ]);
  },
);

test('who taps again on a price before they have read that it has come reads it then, and pays nothing', async () => {
  const { session, sell, server, tap } = await play();
  server.change((player) => grant(player, [item(SkuId.GEMS, 100)]));
  server.meanwhile(InternalPaymentServer.update.path, () => Promise.reject(new Unreachable('lost')));
  await sell({ popups: 'NO_POPUPS' }, 1);
  holdInterruptions(session); // as a popup does that is open
  await session.get(paymentService).recover();
  const [second] = await Promise.all([sell({}, 1), tap('okBtn')]);
  // The second tap showed the news and cost nothing; this third one is a new purchase. So 100 gems
  // lose 30 twice and 40 are left.
  const third = await sell({ popups: 'NO_POPUPS' }, 1);
  const gems = server.change((player) => amountOf(player, SkuId.GEMS));
  expect([second.outcome, third.outcome, gems]).toEqual(['closed', 'delivered', 40]);
});

test('an order for gems that was never charged ends after three minutes, and the player reads that', async () => {
  const { session, sell, server, see, gained } = await play();
  server.change((player) => grant(player, [item(SkuId.GEMS, 100)]));
  server.failOnce(InternalPaymentServer.update.path);
  const { transactionId } = await sell({ popups: 'NO_POPUPS' }, 1);
  const what = whatOf((await getPaymentPageByType(session, 'COINS_V2'))!.options[1]!);
  // Settling at once gives no result and keeps the order, as the request could still be on its
  // way.
  const [early, isKept] = [await settleOrder(session, what), session.get(paymentService).openOrder(what)?.extra.transactionId];
  // Nothing is called after the skip: the passing of the three minutes alone has to end the order
  // and bring up the popup.
  server.skip(minutes(3));
  expect([early, isKept, (await see('descriptionTxt')).text, session.get(paymentService).storage.all, gained()]).toEqual([
    undefined,
    transactionId,
    'payments_failed',
    [],
    0,
  ]);
});

test('a recovery without an end gives way to a player who buys', async () => {
  const { session, sell, server } = await play();
  server.isVerifying = false;
  await sell({ popups: 'NO_POPUPS' });
  // Switched back on so that the calls of the recovery hang in the answers set below and don't
  // fail at once.
  server.isVerifying = true;
  server.change((player) => grant(player, [item(SkuId.GEMS, 100)]));
  server.answer(PaymentServer.status.path, () => new Promise(() => {}));
  server.answer(PaymentProviderServer.update.path, () => new Promise(() => {}));
  // Started without waiting, since this recovery would not end by itself. The purchase for gems
  // has to get past it once `patience.answer` has run out.
  session.start(() => session.get(paymentService).recover());
  patience.answer = 5;
  await sell({ popups: 'NO_POPUPS' }, 1);
  patience.answer = 20_000;
  expect(server.calls).toContain(InternalPaymentServer.update.path);
});

test('a purchase that the store still lists after its finish is told and tracked once', async () => {
  const { session, sell, till, told, gained } = await play();
  // The till goes on listing the sale after it was delivered, so `recover` meets it a second time.
  till.finish = () => {};
  await sell({ popups: 'NO_POPUPS' });
  await session.get(paymentService).recover();
  expect([told.filter((name) => name === 'PAYMENT_SUCCESS').length, gained()]).toEqual([1, 500]);
});

test('a delivery whose details make no sense is finished all the same', async () => {
  const { sell, server, till } = await play();
  server.isGarbling = true;
  expect([(await sell({ popups: 'NO_POPUPS' })).outcome, till.unfinished()]).toEqual(['delivered', []]);
});

test('a store without tickets that sells after it has said "cancelled" loses nothing', async () => {
  let outcome: Outcome = 'cancel';
  const { session, sell, server, till, options, gained } = await play(async () => outcome, 'amazon');
  await sell();
  // Waits until the ticket has been cancelled, so that the sale below really comes after the
  // cancellation.
  await expect.poll(() => server.calls.at(-1)).toContain('cancelTransaction');
  outcome = 'success';
  // Buys straight at the till with nothing but the product's name, so no ticket goes along and
  // `recover` has to find out what the sale belongs to.
  await till.buy(options[0]!.mobileProductName);
  await session.get(paymentService).recover();
  expect([gained(), till.unfinished()]).toEqual([500, []]);
});

test('a receipt without a ticket pays the purchase that was pending, not a later one that has failed', async () => {
  const { session, sell, till, options } = await play('success', 'amazon');
  const buyAtTill = till.buy.bind(till);
  till.buy = async () => ({ code: 'PENDING' });
  const pending = await sell({ popups: 'NO_POPUPS' });
  till.buy = async () => ({ code: 'ERROR' });
  await sell({ popups: 'NO_POPUPS' });
  // The receipt comes from the real till and names only the product. Two purchases of that product
  // came before it; the one that ended with an error is later, yet the pending one must get it.
  await buyAtTill(options[0]!.mobileProductName);
  const [recovered] = await Promise.all([session.next(Payments.purchaseRecovered), session.get(paymentService).recover()]);
  expect(recovered.extra.transactionId).toBe(pending.transactionId);
});

test("a product that comes without its numbers shows the store's own price", async () => {
  const { session, till, options } = await play();
  till.product = () => ({ price: '5,49 kr', micros: 0, currency: '' });
  await loadPrices(session, options);
  expect(priceOf(session, options[0]!)).toBe('5,49 kr');
});

test("the device's store sells while the checkout's service is down", async () => {
  const { session, sell } = await play();
  // Only the question to the external checkout fails; the purchase has to fall back to the till
  // and not fail with it.
  answer(ExternalPayments, { approved: () => Promise.reject(new Unreachable('down')) })(session);
  expect((await sell({ popups: 'NO_POPUPS' })).outcome).toBe('delivered');
});

test('a device that cannot note the purchase never opens the sheet', async () => {
  const game = await play();
  // `set` reports no error and keeps nothing, so the failure shows only to code that checks
  // whether the note is there.
  game.session.get(IGamerSettings).set = () => {};
  expect([(await game.sell({ popups: 'NO_POPUPS' })).payment?.error, game.till.unfinished()]).toEqual(['STORAGE_FAILED', []]);
});

test('too few gems fail, or lead to a refill after which the purchase goes on', async () => {
  const { session, sell, server, gained } = await play();
  const short = await sell({ popups: 'NO_POPUPS' }, 1);
  // The player starts without gems, so the first try fails. The store opened for the refill brings
  // 50, the purchase goes on by itself and takes 30, which leaves 20.
  answer(GlimStore, { open: () => (server.change((player) => grant(player, [item(SkuId.GEMS, 50)])), {}) })(session);
  const refilled = await sell({ popups: 'NO_POPUPS', refill: { GEMS: DEFAULT_OFFER_TRIGGER } }, 1);
  const gems = server.change((player) => amountOf(player, SkuId.GEMS));
  expect([short.payment?.error, refilled.outcome, gained(), gems]).toEqual(['NOT_ENOUGH_BALANCE', 'delivered', 70, 20]);
});

test('the server refuses receipts that are forged, used, for another product or for another player', async () => {
  const { sell, server, gained } = await play('success', 'appstore');
  const { transactionId: used } = await sell({ popups: 'NO_POPUPS' });
  const receipt = (orderId: string, ticket: string, productId = 'glimmerbay_499') => seal({ orderId, productId, ticket });
  const claim = async (receiptData: string, transactionTicket: string, by: GameServer = server) => {
    const fields = { apiVersion: '3', recovery: 'false', paymentMethodId: '1', paymentTypeId: '1', transactionTicket, receiptData };
    return (await by.ask(PaymentProviderServer.update, fields)).status;
  };
  // In order: a receipt altered after sealing, the used order with another ticket, the same order
  // from another player, a cheaper product on this ticket, a new order on a ticket of somebody
  // else, and the first claim once more. That last one is answered as complete, yet the coins stay
  // at 500, so repeating a claim adds nothing.
  const answers = [
    await claim(receipt('order', used).replace('order', 'other'), used),
    await claim(receipt('order', used), '1000002'),
    await claim(receipt('order', used), used, new GameServer(server)),
    await claim(receipt('cheap', used, 'glimmerbay_99'), used),
    await claim(receipt('new', used), used, new GameServer(server)),
    await claim(receipt('order', used), used),
  ];
  expect([answers, gained()]).toEqual([['INVALID_RECEIPT', 'DUPLICATE', 'DUPLICATE', 'INVALID_RECEIPT', 'OTHER_USER', 'COMPLETED'], 500]);
});
