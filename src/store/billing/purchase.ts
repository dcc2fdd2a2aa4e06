import { byKey, flag, type Of, oneOf, text } from '../../runtime/record.ts';
import type { Source } from '../../runtime/signal.ts';
import type { StoreFailure } from './plugins.ts';

/** What a store reports of one purchase. Plain data, so that it can be kept until it is settled. */
export const Purchase = {
  purchaseType: oneOf('GOOGLE_PLAY', 'GALAXY', 'PRAS', 'CANVAS', 'WEB', 'AMAZON', 'UNIVERSAL_WINDOWS_PLATFORM', 'APP_STORE', 'EXTERNAL'),
  productName: text,
  status: oneOf('PENDING', 'PURCHASED', 'USER_CANCELED', 'FAILED'),
  error: oneOf('NONE', 'ITEM_ALREADY_OWNED', 'BILLING_UNAVAILABLE', 'ERROR', 'NO_ANSWER'),
  errorDescription: text,
  skuType: oneOf('Undefined', 'InApp', 'Subscription'),
  autoRenewableSubscription: flag,
  /** By which the store finishes it. */
  storeId: text,
  /** Our server's ticket, where the store hands it back. */
  developerPayload: text,
  /** The proof, by the names under which the server takes it. */
  values: byKey(text),
};
export type Purchase = Of<typeof Purchase>;
export type PurchaseType = Purchase['purchaseType'];

interface Kind {
  /** By which two reports are of the same purchase. */
  readonly uniqueKeys: readonly string[];
  /** The values without which it is incomplete, with their names in log lines. */
  readonly proof: Readonly<Record<string, string>>;
}
const signed: Kind = { uniqueKeys: ['signedData', 'signature'], proof: { signedData: 'PurchaseData', signature: 'PurchaseSignature' } };
const kinds: Readonly<Record<PurchaseType, Kind>> = {
  GOOGLE_PLAY: signed,
  GALAXY: signed,
  PRAS: signed,
  CANVAS: signed,
  WEB: signed,
  EXTERNAL: signed,
  AMAZON: { uniqueKeys: ['amazonUserId', 'token'], proof: { amazonUserId: 'AmazonUserId', token: 'ReceiptId' } },
  UNIVERSAL_WINDOWS_PLATFORM: { uniqueKeys: ['clearingCompanyOfferId', 'clearingCompanyTransactionId'], proof: { signedData: 'Receipt' } },
  APP_STORE: { uniqueKeys: ['nativeTransactionId'], proof: { receiptData: 'Receipt' } },
};

export const purchaseOf = (purchaseType: PurchaseType, productName: string, more: Partial<Purchase> = {}): Purchase => ({
  purchaseType,
  productName,
  status: 'PURCHASED',
  error: 'NONE',
  errorDescription: '',
  skuType: 'InApp',
  autoRenewableSubscription: false,
  storeId: '',
  developerPayload: '',
  values: {},
  ...more,
});

export function unpaidPurchase(type: PurchaseType, productName: string, code: StoreFailure, errorDescription = ''): Purchase {
  const how = code === 'USER_CANCELED' || code === 'PENDING' ? { status: code } : ({ status: 'FAILED', error: code } as const);
  return purchaseOf(type, productName, { ...how, errorDescription, skuType: 'Undefined' });
}

/** Nobody has said whether the player pays. One that is `PENDING` by the store's own word waits for cash, or for a parent's consent. */
export const unansweredPurchase = (type: PurchaseType, productName: string, why: string): Purchase => ({
  ...unpaidPurchase(type, productName, 'PENDING', why),
  error: 'NO_ANSWER',
});

export const isValid = ({ purchaseType, values }: Purchase): boolean => Object.keys(kinds[purchaseType].proof).every((key) => values[key]);

export const isSame = (one: Purchase, other: Purchase | undefined): boolean =>
  other?.purchaseType === one.purchaseType && kinds[one.purchaseType].uniqueKeys.every((key) => one.values[key] === other.values[key]);

/** Enough to tell receipts apart. A whole one in a log would let its reader claim the purchase. */
export const digest = (proof = ''): string => (proof ? `…${proof.slice(-6)} (${proof.length})` : '');

export function purchaseText({ purchaseType, productName, status, error, errorDescription, values }: Purchase): string {
  const failure = error === 'NONE' ? {} : { Error: error, ErrorDescription: errorDescription };
  const proof = Object.entries(kinds[purchaseType].proof).map(([key, name]) => [name, digest(values[key])]);
  const more = [...Object.entries(failure), ...proof].flatMap(([name, value]) => (value ? `, ${name}: ${value}` : []));
  return `ProductName: ${productName}, PurchaseStatus: ${status}${more.join('')}`;
}

export interface ProductDetails {
  readonly sku: string;
  /** As the store writes it. */
  readonly price: string;
  readonly cost: number;
  readonly priceCurrencyCode: string;
}

/** One edition's store, as the payment service sees it. */
export interface IStorePurchaseService {
  readonly purchaseType: PurchaseType;
  /** A paid purchase has come that nobody has asked for just now. */
  readonly purchaseRestored: Source<Purchase>;
  /** The store has begun to sell this product. */
  readonly purchaseRequested: Source<string>;
  /** False when the store can't be used. It may be asked again. */
  initialize(): Promise<boolean>;
  getProducts(productNames: readonly string[]): Promise<readonly ProductDetails[]>;
  /** Whatever the player does on the store's sheet is an answer. */
  purchase(productName: string, ticket: string): Promise<Purchase>;
  /** Those that are paid and not finished. */
  getPurchases(): Promise<readonly Purchase[]>;
  getSubscriptions(): Promise<readonly Purchase[]>;
  /** Only after this the store sells the product again. */
  fulfill(purchase: Purchase, isRecovery: boolean): Promise<boolean>;
}
