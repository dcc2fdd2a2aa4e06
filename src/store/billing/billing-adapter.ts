/*
 * Sells through plug-ins that share the `Billing` shape and turns their reports into plain
 * `Purchase` records. One class does the work; what differs between stores, the order handed to
 * `buy` and the reading of a report, comes in as a `Dialect` from the factory functions at the
 * end. Answers of a plug-in are awaited for `patience.answer`, but a sale gets `patience.sheet`.
 * Results go back to the caller, while purchases that come late or unasked leave through
 * `purchaseRestored`; the plug-in's own reports reach it only once `initialize` has connected.
 */
import { Ended, type Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Signal, type Source } from '../../runtime/signal.ts';
import { answered, answerWithin, patience } from './patience.ts';
import type {
  AmazonReport,
  AuthenticationInfo,
  Billing,
  BillingPlugins,
  PrasBilling,
  PrasConfiguration,
  SignedBilling,
  SignedReport,
  WindowsReport,
} from './plugins.ts';
import {
  type IStorePurchaseService,
  type ProductDetails,
  type Purchase,
  purchaseOf,
  type PurchaseType,
  unansweredPurchase,
  unpaidPurchase,
} from './purchase.ts';
import { appTxnIdSafe, purchaseDataOf, SkuDetailsCache, skuDetailsOf } from './store-records.ts';

const log = logger('StorePurchaseService', Category.PAYMENTS);

/** How one store differs from the others. */
interface Dialect<Order, Report> {
  /**
   * Runs at the start of each attempt to connect, before the check for a plug-in, so it must cope
   * with there being none.
   */
  readonly beforeConnecting?: () => void;
  readonly order: (ticket: string) => Order | Promise<Order>;
  /**
   * May throw on a report it can't parse; `#read` catches that.
   */
  readonly read: (report: Report) => Partial<Purchase> & Pick<Purchase, 'productName'>;
}

/** Every store but Apple's. Without its plug-in, billing is unavailable. */
class BillingAdapter<Order, Report> implements IStorePurchaseService {
  readonly purchaseRestored = new Signal<Purchase>();
  readonly purchaseRequested = new Signal<string>();
  readonly #details = new SkuDetailsCache();
  /**
   * Shared by all callers of `initialize`, so that the plug-in is connected once. A failure clears
   * it and the next call tries again; the `false` of an absent plug-in stays.
   */
  #connected: Promise<boolean> | undefined;

  constructor(
    private readonly life: Life,
    readonly purchaseType: PurchaseType,
    private readonly plugin: Billing<Order, Report> | undefined,
    private readonly dialect: Dialect<Order, Report>,
  ) {}

  initialize(): Promise<boolean> {
    return (this.#connected ??= this.#connect().catch((error: unknown) => {
      log.error(`The store ${this.purchaseType} could not be reached`, error);
      this.#connected = undefined;
      return false;
    }));
  }
  async #connect(): Promise<boolean> {
    this.dialect.beforeConnecting?.();
    if (!this.plugin) return false;
    await answered(this.life, this.plugin.connect());
    // Subscribing waits until the connection stands. Done earlier, a failed attempt and its retry
    // would leave two listeners, and each report would be emitted twice.
    this.plugin.onPurchase((report) => this.purchaseRestored.emit(this.#read(report)));
    return true;
  }

  async getProducts(productNames: readonly string[]): Promise<ProductDetails[]> {
    // Only names without cached details are asked for. A product the store doesn't return is left
    // out of the result and asked for again next time.
    const missing = productNames.filter((name) => !this.#details.getSkuDetails(name));
    if (this.plugin && missing.length > 0)
      for (const json of await answered(this.life, this.plugin.products(missing))) this.#details.setSkuDetails(skuDetailsOf(json));
    // The result follows the order of the names asked for. Prices come in millionths: 4990000
    // micros make a cost of 4.99.
    return productNames
      .flatMap((name) => this.#details.getSkuDetails(name) ?? [])
      .map(({ productId: sku, price, price_amount_micros: micros, price_currency_code: priceCurrencyCode }) => ({
        sku,
        price,
        cost: micros / 1e6,
        priceCurrencyCode,
      }));
  }

  async purchase(productName: string, ticket: string): Promise<Purchase> {
    if (!this.plugin) return unpaidPurchase(this.purchaseType, productName, 'BILLING_UNAVAILABLE');
    // The order may need a round trip for a token, so it is ready before anyone hears that the
    // sale has begun.
    const order = await this.dialect.order(ticket);
    this.purchaseRequested.emit(productName);
    const selling = this.plugin.buy(productName, order);
    const sold = await answerWithin(this.life, selling, patience.sheet);
    if (!sold) {
      // The sheet may still be open after 180 seconds. The same promise is awaited further, so a
      // late success comes as a restored purchase, while a late refusal is dropped.
      this.life.start(async () => {
        const late = await selling;
        if (late.code === 'OK') this.purchaseRestored.emit(this.#read(late.report));
      });
      return unansweredPurchase(this.purchaseType, productName, 'The store has not answered');
    }
    const { answer } = sold;
    return answer.code === 'OK' ? this.#read(answer.report) : unpaidPurchase(this.purchaseType, productName, answer.code, answer.message);
  }

  async getPurchases(): Promise<Purchase[]> {
    return (await this.#unfinished('inapp')).map((report) => this.#read(report));
  }
  async getSubscriptions(): Promise<Purchase[]> {
    const reports = await this.#unfinished('subs');
    // The subscription fields come after the spread because `#read` has filled in `InApp` and
    // `false` by default.
    return reports.map((report) => ({ ...this.#read(report), skuType: 'Subscription', autoRenewableSubscription: true }));
  }
  async #unfinished(type: 'inapp' | 'subs'): Promise<readonly Report[]> {
    return this.plugin ? answered(this.life, this.plugin.purchases(type)) : [];
  }

  async fulfill({ storeId }: Purchase): Promise<boolean> {
    if (!this.plugin) return false;
    await answered(this.life, this.plugin.finish(storeId));
    return true;
  }

  /** A report that can't be read is an incomplete purchase; it must not hide the others. */
  #read(report: Report): Purchase {
    // The fallback keeps the default status `PURCHASED` but has no values, and so `isValid` turns
    // it down for every type of purchase.
    try {
      const read = this.dialect.read(report);
      return purchaseOf(this.purchaseType, read.productName, read);
    } catch (error) {
      log.error('A report of the store cannot be read', error);
      return purchaseOf(this.purchaseType, '');
    }
  }
}

/**
 * A `purchaseState` of 0 means paid and any other value is taken as pending. The text itself goes
 * into `values` unparsed, next to its signature, and the ticket found by `appTxnIdSafe` wins over
 * the payload field.
 */
function readSigned({ purchaseData, signature }: SignedReport) {
  const data = purchaseDataOf(purchaseData);
  return {
    productName: data.productId,
    status: data.purchaseState === 0 ? ('PURCHASED' as const) : ('PENDING' as const),
    storeId: data.purchaseToken,
    developerPayload: appTxnIdSafe(purchaseData) ?? data.developerPayload,
    values: { signedData: purchaseData, signature },
  };
}

/** Google Play, the Galaxy store, the canvas page and our own site. */
export const signedStore = (life: Life, type: PurchaseType, plugin: SignedBilling | undefined): IStorePurchaseService =>
  new BillingAdapter(life, type, plugin, { order: (developerPayload) => ({ developerPayload }), read: readSigned });

export const amazonStore = (life: Life, plugin: BillingPlugins['amazonStore'] | undefined): IStorePurchaseService =>
  new BillingAdapter<undefined, AmazonReport>(life, 'AMAZON', plugin, {
    order: () => undefined,
    // The receipt's id serves twice: as `storeId` to finish the purchase, and as `token` in the
    // proof. No ticket comes back, so `developerPayload` stays empty.
    read: ({ sku, userId, receiptId }) => ({ productName: sku, storeId: receiptId, values: { amazonUserId: userId, token: receiptId } }),
  });

export const windowsStore = (life: Life, plugin: BillingPlugins['windowsStore'] | undefined): IStorePurchaseService =>
  new BillingAdapter<undefined, WindowsReport>(life, 'UNIVERSAL_WINDOWS_PLATFORM', plugin, {
    order: () => undefined,
    read: ({ productId, offerId, transactionId, receipt }) => ({
      productName: productId,
      storeId: transactionId,
      values: { clearingCompanyOfferId: offerId, clearingCompanyTransactionId: transactionId, signedData: receipt },
    }),
  });

type Player = Pick<AuthenticationInfo, 'userId' | 'sessionId'> & { readonly renewed: Source<void> };

/** The store learns at once by which session the player is known now, and vouches for that with a token. */
export function prasStore(
  life: Life,
  plugin: PrasBilling | undefined,
  player: Player,
  configuration: PrasConfiguration,
): IStorePurchaseService {
  // The latest introduction, perhaps still under way. An order awaits it instead of starting
  // another.
  let token: Promise<string | undefined> | undefined;
  const introduce = () => (token = plugin && appUserToken(life, plugin, player));
  life.on(player.renewed, introduce);
  return new BillingAdapter(life, 'PRAS', plugin, {
    beforeConnecting() {
      // Configuring must come before both authenticating and connecting. The token is not awaited
      // here, so a slow answer doesn't hold up the connection.
      plugin?.configure(configuration);
      introduce();
    },
    async order(ticket) {
      // If the last introduction gave no token, one more is tried for this order.
      const APP_USER_TOKEN = (await token) ?? (await introduce());
      if (!APP_USER_TOKEN) log.warn('APP_USER_TOKEN is missing or empty');
      // Empty entries are left out entirely: ticket '42' without a token gives just `{
      // APP_TRANSACTION_ID: '42' }`.
      return { ...(APP_USER_TOKEN && { APP_USER_TOKEN }), ...(ticket && { APP_TRANSACTION_ID: ticket }) };
    },
    read: readSigned,
  });
}

/** Without a token the store sells all the same. */
async function appUserToken(life: Life, plugin: PrasBilling, { userId, sessionId }: Player): Promise<string | undefined> {
  const log = logger('AuthenticationInfo', Category.PAYMENTS);
  try {
    const token = await answered(life, plugin.authenticate(userId, sessionId));
    if (token !== 'null') return token || undefined;
    log.warn('Authentication token is "null" string rather than empty value.');
  } catch (error) {
    // The end of the life is no refusal by the store, so it is passed on and stops the caller as
    // well.
    if (error instanceof Ended) throw error;
    log.error('The store has not taken the session', error);
  }
  return undefined;
}
