import { expect, onTestFinished, test, vi } from 'vitest';
import { startModule } from '../../framework/feature.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { IDeepLinks, type Device, IDevice } from '../../net/device.ts';
import { IGameSession } from '../../net/session.ts';
import { IBrowser } from '../../runtime/browser.ts';
import { provide } from '../../runtime/inject.ts';
import { reader } from '../../runtime/record.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { Signal } from '../../runtime/signal.ts';
import { item } from '../../stand-in/inventory.ts';
import { sells } from '../../stand-in/sales.ts';
import { buy } from '../api.ts';
import { IStorefront } from '../billing/stores.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { paymentPageStandIn } from '../pages/stand-in.ts';
import { paymentService } from '../payments/api.ts';
import { payments } from '../payments/module.ts';
import { PaymentServer } from '../payments/server.ts';
import { paymentStandIn } from '../payments/stand-in.ts';
import { approvedPurchases } from './channel.ts';
import { getReturnLink } from './checkout.ts';
import { externalPayments, externalPaymentsApi } from './module.ts';
import { Approved, ExternalPaymentsServer } from './server.ts';
import { externalPaymentsStandIn, payAtCheckout } from './stand-in.ts';

// The 500 coins here are the 500 that the tests below expect in the books.
sells('COINS_V2', [{ cost: 4.99, items: [item(SkuId.COINS, 500)] }]);
for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();

/** A player who has chosen the website, and has its page before them. */
async function atCheckout() {
  // The server is made apart from the game and handed back, so a test can start a second game
  // against the same one.
  const server = new GameServer(paymentPageStandIn, paymentStandIn, externalPaymentsStandIn);
  const { session, tap, see } = await startGame([], server);
  // The purchase runs in a child of the session: ending `screen` breaks it off, while the session
  // stays for the recovery.
  const [links, screen] = [new Signal<string>(), session.child()];
  let page = new URLSearchParams();
  // The mobile edition makes this a phone that may choose a method. The browser opens nothing and
  // only keeps the fields of the address for `pay`.
  session.scope.add(
    provide(IDevice, () => ({ edition: 'mobile', platform: 'android' }) as Device),
    provide(IGameSession, () => ({ userId: '1' }) as never),
    provide(IStorefront, () => ({ market: 'googleplay', plugins: {} })),
    provide(IDeepLinks, () => links),
    provide(IBrowser, () => ({ browseUri: (address: string) => (page = new URLSearchParams(address)), async close() {} }) as never),
  );
  for (const module of [externalPaymentsApi, externalPayments]) await startModule(session, module);
  const { firstOption } = (await getPaymentPageByType(session, 'COINS_V2'))!;
  // Not awaited here, because the purchase cannot end before the taps below and a return or
  // cancel.
  const outcome = screen.run(async (me) => (await buy(me, firstOption, { source: 'IN_APP', popups: 'NO_POPUPS' })).outcome);
  await tap('optionBtn', 0);
  await tap('payBtn');
  await see('cancelBtn');
  return {
    server,
    outcome,
    screen,
    tap,
    // Pays with the fields that the checkout itself has sent, so the purchase carries the ticket
    // of this very attempt.
    pay: () => server.change((player) => payAtCheckout(player, Object.fromEntries(page))),
    comeBack: (link = 'glimmerbay://?epayments=true&') => links.emit(link),
    recover: () => session.get(paymentService).recover(),
    // Coins gained over the starting 1,000,000, and the skus still unacknowledged: [500, []] means
    // delivered once with nothing left open.
    books: async () => [server.change((player) => player.coins) - 1_000_000, (await server.ask(ExternalPaymentsServer.approved)).skus],
  };
}

test('what is paid on the page is delivered and acknowledged when the player returns; the page pays once', async () => {
  const { pay, comeBack, outcome, books } = await atCheckout();
  // Paying must come before the return, since the link makes the popup ask the server at once and
  // then end.
  pay();
  comeBack();
  expect([await outcome, await books()]).toEqual(['delivered', [500, []]]);
  expect(pay).toThrow('This checkout is over.');
});

// With `undefined` the default link of `comeBack` is used. The three links cover a mark followed
// by "&", a bare one at the end, and one with another parameter behind it.
test.each([undefined, 'glimmerbay://epayments', 'https://links.glimmerbay.example/?payment-return=true&id=7'])(
  'the return link %s alone delivers nothing',
  async (link) => {
    const { comeBack, outcome, books } = await atCheckout();
    comeBack(link);
    expect([await outcome, await books()]).toEqual(['closed', [0, []]]);
  },
);

test.each(['cancelled', 'left the screen'])('a player who has %s and pays afterwards gets it by the recovery, once', async (how) => {
  const { tap, screen, outcome, pay, recover, books } = await atCheckout();
  if (how === 'cancelled') await tap('cancelBtn');
  else screen.end();
  // Leaving the screen may reject the outcome; here only the books matter.
  await outcome.catch(() => {});
  pay();
  await recover();
  // A second recovery must find nothing: delivered twice, the books would show 1000.
  await recover();
  expect(await books()).toEqual([500, []]);
});

test('what was paid on another device comes at the start, also when the checkout is out of reach at first', async () => {
  const { pay, screen, server, books } = await atCheckout();
  pay();
  screen.end();
  // Set before the second game starts, so that its retry timers are the ones moved forward below.
  // Other timers stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  // Only the first request for approved purchases fails, so the coins can come only from a later
  // attempt.
  server.failOnce(ExternalPaymentsServer.approved.path);
  const { settle } = await startGame([externalPaymentsApi, payments], server);
  await settle();
  await vi.advanceTimersByTimeAsync(2000);
  await settle();
  expect(await books()).toEqual([500, []]);
});

test('a purchase that the player leaves before it has a ticket does not stay open on the server', async () => {
  const server = new GameServer(paymentPageStandIn, paymentStandIn);
  const { session } = await startGame([payments], server);
  const { firstOption } = (await getPaymentPageByType(session, 'COINS_V2'))!;
  const screen = session.child();
  // Bound before the spy takes its place; calling `server.send` inside the mock would call the
  // mock again.
  const send = server.send.bind(server);
  vi.spyOn(server, 'send').mockImplementation(async (call) => {
    // The screen ends just before the create request goes out, so the server still opens a
    // purchase that nobody waits for.
    if (call.path === PaymentServer.create.path) screen.end();
    return send(call);
  });
  void buy(screen, firstOption, { source: 'IN_APP', popups: 'NO_POPUPS' }).catch(() => {});
  // Polled, because the cancel is sent in the background and nothing here awaits it.
  await expect.poll(() => server.calls).toContain(PaymentServer.cancel.path);
});

const ours = ['applinks:links.glimmerbay.example'];
// The first row meets every condition; each other row misses just one: the version, the domain,
// then the platform.
test.each([
  ['iOS', '17.2.1', ours, 'https://links.glimmerbay.example/payment-return'],
  ['iOS', '16.7', ours, 'glimmerbay://epayments'],
  ['iOS', '18', ['applinks:elsewhere.example'], 'glimmerbay://epayments'],
  ['Android', '18', ours, 'glimmerbay://epayments'],
])('%s %s with %j returns by %s', (platform, version, associatedDomains, link) => {
  expect(getReturnLink({ system: { platform, version, associatedDomains } })).toBe(link);
});

test('of an approved answer only whole purchases count, and none after a failure', () => {
  // "b" has no signature, so one purchase is left for code 0, and none for code 3.
  const lists = { skus: ['a', 'b'], purchasesData: ['{}', '{}'], purchasesDataSignatures: ['signed'] };
  expect([0, 3].map((responseCode) => approvedPurchases({ responseCode, ...lists }).length)).toEqual([1, 0]);
  // The unreadable data of "a" must keep its place in the list. Were it dropped, the data of "b"
  // would move to index 0 and be paired with "a" and its signature.
  const unreadable = { skus: ['a', 'b'], purchasesData: [{}, '{}'], purchasesDataSignatures: ['of a', 'of b'] };
  expect(approvedPurchases(reader(Approved)(unreadable))).toMatchObject([{ productName: 'b', values: { signature: 'of b' } }]);
});
