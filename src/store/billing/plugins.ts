/** What the stores of the editions offer to the game. The host, or the page around the game, puts them into `plugins`. */

export type StoreFailure = 'USER_CANCELED' | 'PENDING' | 'ITEM_ALREADY_OWNED' | 'BILLING_UNAVAILABLE' | 'ERROR';
export type StoreAnswer<Report> =
  | { readonly code: 'OK'; readonly report: Report }
  | { readonly code: StoreFailure; readonly message?: string };

/** All stores but Apple's work like this. They differ in what they take with an order, and in how they report a purchase. */
export interface Billing<Order, Report> {
  connect(): Promise<void>;
  /** Texts of JSON with `productId`, `type`, `price`, `price_amount_micros` and `price_currency_code`. */
  products(productIds: readonly string[]): Promise<readonly string[]>;
  /** Shows the store's own sheet. */
  buy(productId: string, order: Order): Promise<StoreAnswer<Report>>;
  /** What is paid but not finished. */
  purchases(type: 'inapp' | 'subs'): Promise<readonly Report[]>;
  finish(token: string): Promise<void>;
  /** Of purchases that are paid outside a `buy`, such as one that a parent has allowed later. */
  onPurchase(call: (report: Report) => void): void;
}

export interface SignedReport {
  /** A text of JSON. */
  readonly purchaseData: string;
  readonly signature: string;
}
export type SignedBilling = Billing<{ readonly developerPayload: string }, SignedReport>;

export interface AmazonReport {
  readonly userId: string;
  readonly receiptId: string;
  readonly sku: string;
}
export interface WindowsReport {
  readonly productId: string;
  readonly offerId: string;
  readonly transactionId: string;
  readonly receipt: string;
}

export interface AuthenticationInfo {
  readonly userId: string;
  readonly sessionId: string;
  readonly appUserToken: string | null;
}

export interface StoreKitTransaction {
  readonly payment: { readonly productIdentifier: string; readonly quantity: number; applicationUsername: string | null };
  transactionIdentifier: string;
  /** Seconds since 2001. */
  transactionDate: number;
  transactionState: 'PURCHASING' | 'PURCHASED' | 'FAILED' | 'DEFERRED';
  base64Receipt: string;
  error?: { readonly code: string; readonly message: string; readonly failureReason: string };
}
export interface StoreKitProduct {
  readonly productId: string;
  readonly price: string;
  readonly priceMicros: number;
  readonly currency: string;
  readonly isSubscription?: boolean;
  readonly subscriptionPeriod?: { readonly numberOfUnits: number; readonly unit: string };
}
export interface StoreKitListener {
  onStoreKitPurchasing(productId: string): void;
  onStoreKitPurchased(transaction: StoreKitTransaction): void;
  onStoreKitDeferred(productId: string): void;
  onStoreKitPurchaseFailed(productId: string, code: string, text: string, reason: string): void;
  onStoreKitError(code: string, text: string, data?: { readonly productId?: string }): void;
  onStoreKitFinished(transactionIdentifier: string, productId: string): void;
}
export interface StoreKit {
  listen(
    listener: StoreKitListener,
  ): Promise<{ readonly canMakePayments: boolean; readonly isSandbox: boolean; readonly hasPeriods: boolean }>;
  products(productIds: readonly string[]): Promise<readonly StoreKitProduct[]>;
  purchase(productId: string, quantity: number, userName: string | null, discount: undefined, success: () => void, error: () => void): void;
  unfinished(): Promise<readonly StoreKitTransaction[]>;
  finish(transactionIdentifier: string): void | Promise<void>;
}

export interface BillingPlugins {
  readonly storeKit: StoreKit;
  readonly playBilling: SignedBilling;
  readonly galaxyStore: SignedBilling;
  readonly canvasPayments: SignedBilling;
  readonly amazonStore: Billing<undefined, AmazonReport>;
  readonly prasStore: PrasBilling;
  /** The store's newer client, which phones with its newer app can use. */
  readonly newPrasStore: PrasBilling & { readonly isNewSDKAvailable: boolean };
  readonly windowsStore: Billing<undefined, WindowsReport> & {
    /** With this key our server may ask the store what the player has bought. */
    getStoreIdKey(accessToken: string): Promise<string>;
  };
  /** The payments of our own site. */
  readonly webPayments: SignedBilling & { processPurchase(extra: { readonly transactionId: string }): void };
}

export interface PrasBilling extends Billing<Readonly<Record<string, string>>, SignedReport> {
  /** Before it connects. */
  configure(configuration: PrasConfiguration): void;
  /** Answers with the token of the store's own session. */
  authenticate(userId: string, sessionId: string): Promise<string | null>;
}
export interface PrasConfiguration {
  readonly configUrl: string;
  readonly stageName: string;
  /** The newer client knows these two by itself. */
  readonly platform?: 'GOOGLE';
  readonly packageName?: 'GOOGLE';
}
