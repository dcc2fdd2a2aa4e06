/*
 * Plays Apple's store against `AppleBillingService`: the fake plug-in does nothing when asked to
 * sell, and the tests call the listener methods themselves, in the order they want to try. Fake
 * timers make the waiting exact. The last tests cover when subscriptions run out.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Life } from '../../runtime/life.ts';
import type { StoreKit, StoreKitTransaction } from './plugins.ts';
import { purchaseText } from './purchase.ts';
import { AppleBillingService } from './store-kit.ts';
import { DirectMapper, SandboxMapper, subscriptionExpiration } from './subscriptions.ts';

vi.spyOn(console, 'error').mockReturnValue();
afterEach(() => void vi.useRealTimers());

/**
 * Returns with the purchase of 'pack' under ticket '7' already pending. Timers are faked first, so
 * that the service's own waits run on them, and `initialize` must come before `purchase`, which is
 * refused until the store has said that payments are possible.
 */
async function buying() {
  vi.useFakeTimers();
  const plugin = { listen: async () => ({ canMakePayments: true, isSandbox: false, hasPeriods: true }), purchase() {} };
  const store = new AppleBillingService(
    new Life(),
    plugin as unknown as StoreKit,
    () => {},
    () => undefined,
  );
  const heard: string[] = [];
  store.purchaseRestored.add(({ developerPayload }) => heard.push(`restored ${developerPayload}`));
  await store.initialize();
  void store.purchase('pack', '7').then((purchase) => heard.push(purchaseText(purchase)));
  // Emptying `heard` makes each call return just what is new. `after(0)` lets settled promises run
  // without moving the time.
  const after = async (ms: number) => (await vi.advanceTimersByTimeAsync(ms), heard.splice(0));
  return { store, after };
}
const paid = (ticket: string | null): StoreKitTransaction => ({
  payment: { productIdentifier: 'pack', quantity: 1, applicationUsername: ticket },
  transactionIdentifier: 't',
  transactionDate: 0,
  transactionState: 'PURCHASED',
  base64Receipt: 'a secret receipt',
});

test('the unknown error fails after five seconds, whatever other errors come, and a late success is restored', async () => {
  const { store, after } = await buying();
  store.onStoreKitPurchaseFailed('pack', 'ERR_UNKNOWN', 'odd', '');
  // This error meets a running delay, so it neither ends the purchase nor replaces the text 'odd'.
  store.onStoreKitError('ERR_OTHER', 'again', { productId: 'pack' });
  const seen = [await after(4999), await after(1)];
  // The purchase has failed and is no longer pending, so the same ticket now counts as restored.
  store.onStoreKitPurchased(paid('7'));
  expect([...seen, await after(0)]).toEqual([
    [],
    ['ProductName: pack, PurchaseStatus: FAILED, Error: ERROR, ErrorDescription: odd'],
    ['restored 7'],
  ]);
});

test('an old transaction does not end a new purchase, and the store sells again after a good one', async () => {
  const { store, after } = await buying();
  await expect(store.purchase('other', '8')).rejects.toThrow('Another purchase is in process!');
  // Ticket '6' differs from the pending '7', so this one is restored and the purchase goes on.
  store.onStoreKitPurchased(paid('6'));
  store.onStoreKitPurchased(paid('7'));
  expect(await after(0)).toEqual(['restored 6', 'ProductName: pack, PurchaseStatus: PURCHASED, Receipt: …eceipt (16)']);
  const next = store.purchase('pack', '8');
  // `purchase` registers itself before its first wait, so the callback finds it although `next`
  // has not been awaited.
  store.onStoreKitPurchaseFailed('pack', 'ERR_PAYMENT_CANCELLED', '', '');
  expect((await next).status).toBe('USER_CANCELED');
});

test('a success that has lost its user name ends the purchase all the same', async () => {
  const { store, after } = await buying();
  store.onStoreKitPurchased(paid(null));
  expect(await after(0)).toEqual([expect.stringContaining('PurchaseStatus: PURCHASED')]);
});

test('a phone that reports no periods still forgets subscriptions that have run out', async () => {
  const subscription = (productIdentifier: string) => ({ ...paid('7'), payment: { ...paid('7').payment, productIdentifier } });
  const plugin = {
    listen: async () => ({ canMakePayments: true, isSandbox: false, hasPeriods: false }),
    unfinished: async () => [subscription('known'), subscription('unknown')],
    products: async (ids: readonly string[]) =>
      ids.map((productId) => ({ productId, price: '', priceMicros: 0, currency: '', isSubscription: true })),
  };
  // Both transactions date from the start of 2001. One month has long passed for 'known'; without
  // a period 'unknown' has no end and is kept.
  const periodOf = (productId: string) => (productId === 'known' ? { numberOfUnits: 1, unit: 'MONTH' } : undefined);
  const store = new AppleBillingService(new Life(), plugin as unknown as StoreKit, () => {}, periodOf);
  await store.initialize();
  expect((await store.getSubscriptions()).map(({ productName }) => productName)).toEqual(['unknown']);
});

test.each([
  [DirectMapper, 'MONTH', '2001-02-28T00:00'],
  [DirectMapper, 'WEEK', '2001-02-07T00:00'],
  [SandboxMapper, 'YEAR', '2001-01-31T01:00'],
  [SandboxMapper, 'DAY', '2001-01-31T00:03'],
])('a subscription of January 31: %# for one %s ends at %s', (mapper, unit, end) => {
  // 30 days after the start of 2001 is January 31. A month on is cut to February 28, and the
  // sandbox shortens a year to an hour and a day to three minutes.
  expect(subscriptionExpiration({ numberOfUnits: 1, unit }, 30 * 86_400, mapper)).toBe(Date.parse(`${end}Z`));
});
