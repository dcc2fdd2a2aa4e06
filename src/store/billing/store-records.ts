/** The texts of JSON in which stores describe purchases and products. */

import { type Form, num, type Of, reader, text } from '../../runtime/record.ts';

function parse<F extends Form>(form: F, json: string, argument: string): Of<F> {
  const parsed: unknown = JSON.parse(json);
  if (parsed === null) throw new TypeError(`String doesn't contain valid json. (${argument})`);
  return reader(form)(parsed, argument);
}

const PurchaseData = {
  orderId: text,
  packageName: text,
  productId: text,
  purchaseTime: num,
  purchaseToken: text,
  /** 0 is paid, 4 waits for the payment. */
  purchaseState: num,
  developerPayload: text,
};
export const purchaseDataOf = (jsonPurchase: string) => parse(PurchaseData, jsonPurchase, 'jsonPurchase');

/** Where the Pras store hands the ticket back, in whatever spelling. Tickets are digits; anything else is somebody else's. */
export const appTxnIdSafe = (purchaseData: string): string | undefined => /"appTxnId"\s*:\s*"(\d+)"/i.exec(purchaseData)?.[1];

const SkuDetails = {
  productId: text,
  type: text,
  price: text,
  title: text,
  description: text,
  price_amount_micros: num,
  price_currency_code: text,
};
type SkuDetails = Of<typeof SkuDetails>;
export const skuDetailsOf = (jsonSkuDetail: string): SkuDetails => parse(SkuDetails, jsonSkuDetail, 'jsonSkuDetail');

/** What the store has said of its products, so that it is asked once. */
export class SkuDetailsCache {
  readonly #byType = { inapp: new Map<string, SkuDetails>(), subs: new Map<string, SkuDetails>() };

  /** A subscription comes before a product of the same name. */
  getSkuDetails(sku: string): SkuDetails | undefined {
    return this.#byType.subs.get(sku) ?? this.#byType.inapp.get(sku);
  }
  setSkuDetails(details: SkuDetails): void {
    const { type, productId } = details;
    if (type !== 'inapp' && type !== 'subs') throw new Error(`Invalid item type ${type}`);
    this.#byType[type].set(productId, details);
  }
}
