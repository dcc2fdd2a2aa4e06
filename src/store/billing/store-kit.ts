/*
 * Sells through a store that answers by callbacks, and makes promises of them. `purchase`
 * registers one pending sale and hands it to the plug-in; the `onStoreKit` methods find that sale
 * by its product and settle it, or emit `purchaseRestored` for a paid transaction that doesn't
 * belong to it. `initialize` must have succeeded first, since it registers the listener and learns
 * whether payments are possible. Unfinished transactions are split into purchases and
 * subscriptions with the help of the cached products, and the steps of a sale are told to
 * analytics on the way.
 */
import type { Fields } from '../../runtime/analytics/events.ts';
import { clock } from '../../runtime/clock.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { after, Signal } from '../../runtime/signal.ts';
import { answered, patience } from './patience.ts';
import type { StoreFailure, StoreKit, StoreKitListener, StoreKitProduct, StoreKitTransaction } from './plugins.ts';
import {
  type IStorePurchaseService,
  type ProductDetails,
  type Purchase,
  purchaseOf,
  unansweredPurchase,
  unpaidPurchase,
} from './purchase.ts';
import { DirectMapper, mapperFor, subscriptionExpiration } from './subscriptions.ts';

const log = logger('AppleBillingService', Category.PAYMENTS);

/** Milliseconds. After its unknown error the store often sells all the same, as when the player has had to accept new terms. */
const failDelay = 5000;

/**
 * Codes not listed here become `ERROR` in `#fail`.
 */
const failures: Readonly<Record<string, StoreFailure>> = {
  ERR_PAYMENT_CANCELLED: 'USER_CANCELED',
  ERR_PAYMENT_NOT_ALLOWED: 'BILLING_UNAVAILABLE',
};

/**
 * The three failures tell apart how the news came: `FAILED` by the failure callback for the
 * pending sale, `FAILED_WITH_ALTERNATIVE_FLOW` by the general error callback, and `FAILED_UNKNOWN`
 * by the failure callback when no sale of that product is pending.
 */
type TrackingState =
  | 'PAYMENT_TRANSACTION_STATE_CREATED'
  | 'PAYMENT_TRANSACTION_STATE_PURCHASING'
  | 'PAYMENT_TRANSACTION_STATE_PURCHASED'
  | 'PAYMENT_TRANSACTION_STATE_DEFERRED'
  | 'PAYMENT_TRANSACTION_STATE_FAILED'
  | 'PAYMENT_TRANSACTION_STATE_FAILED_WITH_ALTERNATIVE_FLOW'
  | 'PAYMENT_TRANSACTION_STATE_FAILED_UNKNOWN';

/** The one purchase that has been handed to the store. */
interface Pending {
  readonly ticket: string;
  /**
   * Our own record of the sale for the tracking events. The store's transaction arrives
   * separately, so the identifier here stays empty.
   */
  readonly transaction: StoreKitTransaction;
  /**
   * Resolves the promise of `purchase`. The first call counts; later ones change nothing.
   */
  readonly end: (purchase: Purchase) => void;
  /** While its failure is delayed. */
  stopTimer?: () => void;
}

const newTransaction = (productIdentifier: string, applicationUsername: string | null): StoreKitTransaction => ({
  payment: { productIdentifier, quantity: 1, applicationUsername },
  transactionIdentifier: '',
  transactionDate: 0,
  transactionState: 'PURCHASING',
  base64Receipt: '',
});

/**
 * The identifier is used twice: `storeId` finishes the transaction, and `nativeTransactionId`
 * tells whether two reports are of the same purchase. A lost user name becomes an empty ticket.
 */
const purchaseFrom = ({ payment, transactionIdentifier, base64Receipt }: StoreKitTransaction, more: Partial<Purchase> = {}) =>
  purchaseOf('APP_STORE', payment.productIdentifier, {
    storeId: transactionIdentifier,
    developerPayload: payment.applicationUsername ?? '',
    values: { nativeTransactionId: transactionIdentifier, receiptData: base64Receipt },
    ...more,
  });

/** Apple's store answers by callbacks. The ticket travels with the payment as its user name. */
export class AppleBillingService implements IStorePurchaseService, StoreKitListener {
  readonly purchaseType = 'APP_STORE';
  readonly purchaseRestored = new Signal<Purchase>();
  readonly purchaseRequested = new Signal<string>();
  readonly #products = new Map<string, StoreKitProduct>();
  /**
   * Set by `purchase` and cleared when that ends in whatever way, which also opens the store for
   * the next sale.
   */
  #pending: Pending | undefined;
  #started: Promise<boolean> | undefined;
  /**
   * Until the store has answered, payments count as impossible, and `purchase` reports
   * `BILLING_UNAVAILABLE`.
   */
  #facts = { canMakePayments: false, isSandbox: false, hasPeriods: false };
  #mapper = DirectMapper;

  constructor(
    private readonly life: Life,
    private readonly plugin: StoreKit | undefined,
    private readonly tell: (event: string, fields: Fields) => void,
    /** For systems that don't report the periods of subscriptions. */
    private readonly periodOf: (productId: string) => StoreKitProduct['subscriptionPeriod'],
  ) {}

  initialize(): Promise<boolean> {
    const start = async () => {
      if (!this.plugin) return false;
      this.#facts = await answered(this.life, this.plugin.listen(this));
      this.#mapper = mapperFor(this.#facts.isSandbox);
      return true;
    };
    // Concurrent callers share one start. After an error the field is cleared, so that a later
    // call listens anew.
    return (this.#started ??= start().catch((error: unknown) => {
      log.error('IOS Billing service initialization failed: ', error);
      this.#started = undefined;
      return false;
    }));
  }

  async getProducts(productIds: readonly string[]): Promise<ProductDetails[]> {
    // The cache also serves `#unfinished`, which needs to know which products are subscriptions.
    const missing = productIds.filter((id) => !this.#products.has(id));
    if (this.plugin && missing.length > 0)
      for (const product of await answered(this.life, this.plugin.products(missing))) this.#products.set(product.productId, product);
    return productIds
      .flatMap((id) => this.#products.get(id) ?? [])
      .map(({ productId, price, priceMicros, currency }) => ({
        sku: productId,
        price,
        cost: priceMicros / 1e6,
        priceCurrencyCode: currency,
      }));
  }

  async purchase(productId: string, ticket: string): Promise<Purchase> {
    // There is no `await` between this check and the setting of `#pending`, so two calls in a row
    // can't both pass.
    if (this.#pending) throw new Error('Another purchase is in process!');
    const { plugin } = this;
    if (!plugin || !this.#facts.canMakePayments) return unpaidPurchase('APP_STORE', productId, 'BILLING_UNAVAILABLE');
    const transaction = newTransaction(productId, ticket || null);
    // Does nothing until the timer exists, so that the cleanup can call it even if the sale breaks
    // off earlier.
    let giveUp: () => void = () => {};
    try {
      return await new Promise<Purchase>((end) => {
        // Must be set before the plug-in is called, as a callback that comes during that call
        // looks for it. If something below throws, the promise rejects and the cleanup still runs.
        this.#pending = { ticket, transaction, end };
        giveUp = this.life.on(after(patience.sheet), () => end(unansweredPurchase('APP_STORE', productId, 'The store has not answered')));
        this.tell('STOREKIT_ADD_PAYMENT_TO_QUEUE', { product_id: productId });
        this.#track('PAYMENT_TRANSACTION_STATE_CREATED', ticket, transaction);
        // These two just write to the log. The outcome is taken from the listener's callbacks.
        const [success, error] = [() => log.info('StoreKit purchase success.'), () => log.warn('StoreKit purchase error.')];
        plugin.purchase(productId, 1, transaction.payment.applicationUsername, undefined, success, error);
      });
    } finally {
      // Stops the three-minute timer and any delayed failure, so that neither outlives the sale.
      giveUp();
      this.#forget();
    }
  }

  onStoreKitPurchasing(productId: string): void {
    const pending = this.#pendingFor(productId);
    if (!pending) return;
    this.purchaseRequested.emit(productId);
    this.#track('PAYMENT_TRANSACTION_STATE_PURCHASING', pending.ticket, pending.transaction);
    this.#updated(pending.transaction);
  }

  /** An old transaction that comes again must not end a new purchase of the same product. The store may lose the user name. */
  onStoreKitPurchased(transaction: StoreKitTransaction): void {
    const { productIdentifier, applicationUsername } = transaction.payment;
    const pending = this.#pendingFor(productIdentifier);
    this.#track('PAYMENT_TRANSACTION_STATE_PURCHASED', applicationUsername ?? '', transaction);
    this.#updated(transaction);
    // With ticket '7' pending, a transaction for '7' or without a user name ends the sale. One for
    // '6' is restored, as is one that comes when nothing is pending.
    if (pending && (!applicationUsername || pending.ticket === applicationUsername)) pending.end(purchaseFrom(transaction));
    else this.purchaseRestored.emit(purchaseFrom(transaction));
  }

  onStoreKitDeferred(productId: string): void {
    const pending = this.#pendingFor(productId);
    if (pending) this.#track('PAYMENT_TRANSACTION_STATE_DEFERRED', pending.ticket, pending.transaction);
    // This ends the sale, so the consent that may follow later arrives as a restored purchase.
    pending?.end(unpaidPurchase('APP_STORE', productId, 'PENDING'));
  }

  onStoreKitPurchaseFailed(productId: string, code: string, message: string, failureReason: string): void {
    log.error(`StoreKit purchase failed:\n${productId}\n${code}\n${message}`);
    const [pending, error] = [this.#pendingFor(productId), { code, message, failureReason }];
    // Without a pending sale there is no promise to settle, and the failure is merely tracked.
    if (pending) this.#fail(pending, 'PAYMENT_TRANSACTION_STATE_FAILED', error);
    else this.#track('PAYMENT_TRANSACTION_STATE_FAILED_UNKNOWN', '', { ...newTransaction(productId, null), error });
  }

  onStoreKitError(code: string, message: string, { productId }: { readonly productId?: string } = {}): void {
    this.tell('STOREKIT_ERROR', { error_code: code, error_text: message, product_id: String(productId) });
    log.error(`StoreKit error: ${code} ${message}`);
    const pending = this.#pendingFor(productId);
    // While a failure is being delayed, another error must not cut the wait short: the sale may
    // still succeed.
    if (!pending || pending.stopTimer) return;
    this.#fail(pending, 'PAYMENT_TRANSACTION_STATE_FAILED_WITH_ALTERNATIVE_FLOW', { code, message, failureReason: '' });
    this.onStoreKitFinished(pending.transaction.transactionIdentifier, productId!);
  }

  onStoreKitFinished(transactionIdentifier: string, productId: string): void {
    log.debug(`Transaction ${transactionIdentifier} of ${productId} is finished.`);
  }

  async getPurchases(): Promise<Purchase[]> {
    // A product the store doesn't know counts as a plain purchase, so that its transaction is not
    // lost from both lists.
    return (await this.#unfinished()).flatMap(([transaction, product]) => (product?.isSubscription ? [] : purchaseFrom(transaction)));
  }
  async getSubscriptions(): Promise<Purchase[]> {
    return (await this.#unfinished())
      .filter(([transaction, product]) => product?.isSubscription && !this.#isOldSubscription(transaction, product))
      .map(([transaction]) => purchaseFrom(transaction, { skuType: 'Subscription', autoRenewableSubscription: true }));
  }

  async fulfill({ storeId, productName }: Purchase, isRecovery: boolean): Promise<boolean> {
    try {
      this.tell('STOREKIT_FINISH_TRANSACTION', { product_id: productName, transaction_id: storeId, is_recovery: isRecovery });
      // Without a plug-in this line throws, and the result is `false` like that of a store that
      // fails or doesn't answer.
      await answered(this.life, this.plugin!.finish(storeId));
      return true;
    } catch (error) {
      log.warn(`Fulfill transaction failed. nativeTransactionId = ${storeId}`, error);
      return false;
    }
  }

  async #unfinished(): Promise<(readonly [StoreKitTransaction, StoreKitProduct | undefined])[]> {
    const transactions = this.plugin ? await answered(this.life, this.plugin.unfinished()) : [];
    // Called for its effect on `#products`; the result isn't needed. The lookup below would
    // otherwise find no product that hasn't been asked for before.
    await this.getProducts(transactions.map(({ payment }) => payment.productIdentifier));
    return transactions.map((transaction) => [transaction, this.#products.get(transaction.payment.productIdentifier)]);
  }

  #isOldSubscription({ transactionDate }: StoreKitTransaction, { productId, subscriptionPeriod }: StoreKitProduct): boolean {
    log.info(`Checking subscription ${productId} with transaction date ${transactionDate}.`);
    const period = this.#facts.hasPeriods ? subscriptionPeriod : this.periodOf(productId);
    // If no end can be worked out, `Infinity` stands in for it and the subscription is kept:
    // dropping one that is paid would be worse than keeping an old one.
    return clock.now() > (subscriptionExpiration(period, transactionDate, this.#mapper) ?? Infinity);
  }

  #pendingFor(productId: string | undefined): Pending | undefined {
    // Without a sale and without a product both sides are undefined and equal, and the result is
    // undefined all the same.
    return this.#pending?.transaction.payment.productIdentifier === productId ? this.#pending : undefined;
  }
  #forget(): void {
    this.#pending?.stopTimer?.();
    this.#pending = undefined;
  }

  #fail(pending: Pending, state: TrackingState, error: NonNullable<StoreKitTransaction['error']>): void {
    const { transaction, ticket, end } = pending;
    // The record is changed in place before tracking, so that the event carries the error's code,
    // message and reason.
    Object.assign(transaction, { error, transactionState: 'FAILED' });
    this.#track(state, ticket, transaction);
    const fail = () =>
      end(unpaidPurchase('APP_STORE', transaction.payment.productIdentifier, failures[error.code] ?? 'ERROR', error.message));
    // A second unknown error keeps the first timer and its text, so the wait is not prolonged. Any
    // other code given to `#fail` ends the sale at once, even during that wait.
    if (error.code === 'ERR_UNKNOWN') pending.stopTimer ??= this.life.on(after(failDelay), fail);
    else fail();
  }

  #updated({ payment, transactionState }: StoreKitTransaction): void {
    this.tell('STOREKIT_UPDATED_TRANSACTIONS', { product_id: payment.productIdentifier, state: transactionState });
  }

  #track(state: TrackingState, ticket: string, { payment, transactionIdentifier, error }: StoreKitTransaction): void {
    this.tell('PAYMENT_TRANSACTION_TRACKING_STATE', {
      state,
      ticket,
      product_id: payment.productIdentifier,
      application_user_name: payment.applicationUsername ?? '',
      transaction_id: transactionIdentifier,
      ...(error && { error_code: error.code, error_message: error.message, failure_reason: error.failureReason }),
    });
  }
}
