/** How the game calls the stores of an app, and what it makes of their answers. `places` says where they are. */

import { asked, type Plug, promised, translated, type Translations } from '../../runtime/plugin-places.ts';
import type { AmazonReport, Billing, BillingPlugins, PrasBilling, SignedBilling, StoreAnswer, StoreFailure } from './plugins.ts';

/**
 * The type checks that each entry is a `StoreFailure`, but not that all are listed. A code added
 * to the type must be added here too, or `refusal` turns it into `ERROR`.
 */
const failures: ReadonlySet<unknown> = new Set<StoreFailure>([
  'USER_CANCELED',
  'PENDING',
  'ITEM_ALREADY_OWNED',
  'BILLING_UNAVAILABLE',
  'ERROR',
]);

/** What a store fails with is an answer, too. */
function refusal<Report>(error: any): StoreAnswer<Report> {
  // Plug-ins may reject with an object or with the bare code. 'USER_CANCELED' alone gives that
  // code and the same text as message; `{ code: 7, message: 'x' }` gives `ERROR` and 'x'.
  const code = error?.code ?? error;
  return { code: failures.has(code) ? code : 'ERROR', message: String(error?.message ?? error) };
}

function billing<Order, Report>(plug: Plug, read: (purchase: any) => Report = (purchase) => purchase): Billing<Order, Report> {
  return {
    ...promised(plug, 'connect', 'products', 'finish'),
    // `refusal` stands beside the success handler, not after it, so it turns rejections of the
    // plug-in into answers, while an error thrown by `read` still rejects.
    buy: (productId, order) =>
      asked(plug, 'buy', productId, order).then((purchase) => ({ code: 'OK', report: read(purchase) }), refusal<Report>),
    purchases: async (type) => (await asked<readonly unknown[]>(plug, 'purchases', type)).map(read),
    onPurchase: (call) => plug['addListener']('purchase', (purchase: unknown) => call(read(purchase))),
  };
}
const signed = (plug: Plug): SignedBilling => billing(plug);

const pras = (plug: Plug): PrasBilling => ({
  ...billing(plug),
  configure: (configuration) => plug['configure'](configuration),
  authenticate: async (userId, sessionId) =>
    (await asked<{ readonly appUserToken: string | null }>(plug, 'authenticate', userId, sessionId)).appUserToken,
});

const translations: Translations<BillingPlugins> = {
  storeKit: (plug) => ({
    /** The plug-in calls the operations of this object. */
    async listen(listener) {
      // The observer is set before `initialize`, so that transactions reported during the start
      // already find their listener.
      plug['setObserver'](listener);
      return asked(plug, 'initialize');
    },
    purchase: (...order) => plug['purchase'](...order),
    ...promised(plug, 'products', 'unfinished'),
    finish: (transactionIdentifier) => plug['finish'](transactionIdentifier),
  }),
  playBilling: signed,
  galaxyStore: signed,
  amazonStore: (plug) =>
    billing(plug, ({ amazonUserId: userId, receiptId, sku }: Record<string, string>) => ({ userId, receiptId, sku }) as AmazonReport),
  prasStore: pras,
  // The flag is read once, when the plug-in is translated, and becomes a plain boolean even if the
  // plug-in doesn't have it.
  newPrasStore: (plug) => ({ ...pras(plug), isNewSDKAvailable: Boolean(plug['isNewSDKAvailable']) }),
};

export const translatedStores = (): Partial<BillingPlugins> => translated<BillingPlugins>(translations);
