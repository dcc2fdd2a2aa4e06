/** The store of each edition, as the game's adapters meet it. */

import type {
  Billing,
  BillingPlugins,
  PrasBilling,
  SignedReport,
  StoreKit,
  StoreKitListener,
  StoreKitTransaction,
} from '../../../src/store/billing/plugins.ts';
import { seal, signatureOf, unseal } from '../../../src/store/billing/receipts.stand-in.ts';
import { memory, type Query } from '../plugins/world.ts';
import { type Bill, type Outcome, outcomes, type Sale, Till } from './till.ts';

/**
 * Fits a `Till` to the plug-in shape that most editions share. `ticketIn` finds the ticket in an
 * edition's order, and `report` dresses a sale in its form, the same for a purchase, a list and a
 * late notice.
 */
function billing<Order, Report>(
  till: Till,
  ticketIn: (order: Order) => string | undefined,
  report: (sale: Sale) => Report,
): Billing<Order, Report> {
  return {
    connect: async () => {},
    products: async (ids) =>
      ids.flatMap((productId) => {
        // A product that the till doesn't know has no price and drops out of the list. One ending
        // in `_199` gives `1.99 USD` and 1,990,000 micros.
        const { price, micros, currency } = till.product(productId) ?? {};
        return price ? JSON.stringify({ productId, type: 'inapp', price, price_amount_micros: micros, price_currency_code: currency }) : [];
      }),
    async buy(productId, order) {
      const answer = await till.buy(productId, ticketIn(order));
      // Only a success is translated; refusals and `PENDING` go through as the till gave them.
      return answer.code === 'OK' ? { code: 'OK', report: report(answer.report) } : answer;
    },
    purchases: async (type) => (type === 'inapp' ? till.unfinished().map(report) : []),
    // The token may be a sealed receipt or a bare order id, depending on the edition's report.
    // What can't be unsealed is taken for the id itself.
    finish: async (token) => till.finish(unseal(token)?.orderId ?? token),
    onPurchase: (call) => till.onPaid((sale) => call(report(sale))),
  };
}

const signedAs =
  (ticketField: string) =>
  ({ orderId, productId, ticket, paidAt: purchaseTime }: Sale): SignedReport => {
    // The signature is made over this very text, so it must be handed on as it is. Writing the
    // object out again could change the text.
    const purchaseData = JSON.stringify({
      orderId,
      productId,
      purchaseTime,
      purchaseToken: orderId,
      purchaseState: 0,
      [ticketField]: ticket,
    });
    return { purchaseData, signature: signatureOf(purchaseData) };
  };
const signed = (till: Till) => billing(till, (order: { developerPayload: string }) => order.developerPayload, signedAs('developerPayload'));
const noTicket = () => '';

/**
 * Tells results through the listener instead of returning them, so `listen` must have been called
 * before `purchase`.
 */
function storeKit(till: Till): StoreKit {
  let listener: StoreKitListener;
  // `paidAt` is in milliseconds since 1970, but the transaction's date is in seconds since the
  // start of 2001 UTC. A sale made one minute after that start gets 60.
  const transactionOf = (sale: Sale): StoreKitTransaction => ({
    payment: { productIdentifier: sale.productId, quantity: 1, applicationUsername: sale.ticket },
    transactionIdentifier: sale.orderId,
    transactionDate: (sale.paidAt - Date.UTC(2001, 0, 1)) / 1000,
    transactionState: 'PURCHASED',
    base64Receipt: seal(sale),
  });
  return {
    async listen(given) {
      listener = given;
      till.onPaid((sale) => listener.onStoreKitPurchased(transactionOf(sale)));
      return { canMakePayments: true, isSandbox: true, hasPeriods: true };
    },
    products: async (ids) =>
      ids.flatMap((productId) => {
        const product = till.product(productId);
        return product ? { productId, price: product.price, priceMicros: product.micros, currency: product.currency } : [];
      }),
    async purchase(productId, _quantity, userName, _discount, success) {
      // Called before the till is asked, so it says nothing of the outcome.
      success();
      listener.onStoreKitPurchasing(productId);
      const answer = await till.buy(productId, userName ?? '');
      // A deferred purchase comes back later through `onPaid`. Whatever is neither paid, pending
      // nor cancelled, such as an item already owned, is reported as an invalid payment.
      if (answer.code === 'OK') listener.onStoreKitPurchased(transactionOf(answer.report));
      else if (answer.code === 'PENDING') listener.onStoreKitDeferred(productId);
      else
        listener.onStoreKitPurchaseFailed(
          productId,
          answer.code === 'USER_CANCELED' ? 'ERR_PAYMENT_CANCELLED' : 'ERR_PAYMENT_INVALID',
          answer.message ?? '',
          '',
        );
    },
    unfinished: async () => till.unfinished().map(transactionOf),
    finish: async (orderId) => till.finish(orderId),
  };
}

/**
 * The ticket goes in as `APP_TRANSACTION_ID` and comes back in the signed data as `appTxnId`.
 */
const prasStore = (till: Till): PrasBilling => ({
  ...billing(till, (extras) => extras['APP_TRANSACTION_ID'], signedAs('appTxnId')),
  configure() {},
  authenticate: async (userId) => `pras-${userId}`,
});

type Stores = Partial<BillingPlugins>;
const site = (till: Till): Stores => ({ webPayments: { ...signed(till), processPurchase() {} } });

/** By edition: what its sheet calls it, and its plug-in. */
export const stores = {
  appstore: ['App Store', (till) => ({ storeKit: storeKit(till) })],
  googleplay: ['Google Play', (till) => ({ playBilling: signed(till) })],
  galaxy: ['Galaxy store', (till) => ({ galaxyStore: signed(till) })],
  amazon: [
    'Amazon store',
    (till) => ({ amazonStore: billing(till, noTicket, (sale) => ({ userId: 'ann', receiptId: seal(sale), sku: sale.productId })) }),
  ],
  pras: ['Pras store', (till) => ({ prasStore: prasStore(till), newPrasStore: { ...prasStore(till), isNewSDKAvailable: true } })],
  microsoftstore: [
    'Microsoft Store',
    (till) => ({
      windowsStore: {
        ...billing(till, noTicket, (sale) => ({
          productId: sale.productId,
          offerId: sale.productId,
          transactionId: sale.orderId,
          receipt: seal(sale),
        })),
        // Holds every paid sale that isn't finished, sealed and parted by spaces. With no such
        // sale it is `none`, so the key is never empty.
        getStoreIdKey: async () => till.unfinished().map(seal).join(' ') || 'none',
      },
    }),
  ],
  canvas: ['Canvas payments', (till) => ({ canvasPayments: signed(till) })],
  site: ['Web payments', site],
  guest: ['Web payments', site],
  pwa: ['Web payments', site],
} satisfies Record<string, readonly [name: string, plugins: (till: Till) => Stores]>;

export interface Counter {
  showSheet(bill: Bill): Promise<Outcome>;
  crash(): void;
}

/** `?store=cancel` answers without the sheet, `?store=missing` takes the store away, `?currency=EUR` changes its prices. */
export function storePlugins(market: keyof typeof stores, query: Query, { showSheet, crash }: Counter): Stores {
  // No plug-in at all is handed over, which differs from a store that refuses to sell.
  if (query['store'] === 'missing') return {};
  const [name, plugins] = stores[market];
  // Only a known outcome replaces the sheet; with any other value, or none, the player is asked.
  const fixed = outcomes.find((outcome) => outcome === query['store']);
  const ask = async (bill: Bill) => fixed ?? showSheet({ ...bill, language: globalThis.app_vars?.language });
  // The time and a random tail keep ids apart without a counter, which would begin again with each
  // start of the page.
  const newId = () => `${Date.now().toString(36)}${Math.random().toString(36).slice(2, 8)}`;
  return plugins(new Till({ name, currency: query['currency'] ?? 'USD', sales: memory(`sales:${market}`), ask, crash, newId }));
}
