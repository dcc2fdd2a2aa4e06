import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import type {
  AmazonReport,
  AuthenticationInfo,
  Billing,
  BillingPlugins,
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
  unpaidPurchase,
} from './purchase.ts';
import { appTxnIdSafe, purchaseDataOf, SkuDetailsCache, skuDetailsOf } from './store-records.ts';

const log = logger('StorePurchaseService', Category.PAYMENTS);

/** How one store differs from the others. */
interface Dialect<Order, Report> {
  readonly beforeConnecting?: () => void;
  readonly order: (ticket: string) => Order | Promise<Order>;
  readonly read: (report: Report) => Partial<Purchase> & Pick<Purchase, 'productName'>;
}

/** Every store but Apple's. Without its plug-in, billing is unavailable. */
class BillingAdapter<Order, Report> implements IStorePurchaseService {
  readonly purchaseRestored = new Signal<Purchase>();
  readonly purchaseRequested = new Signal<string>();
  readonly #details = new SkuDetailsCache();
  #connected: Promise<boolean> | undefined;

  constructor(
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
    await this.plugin?.connect();
    this.plugin?.onPurchase((report) => this.purchaseRestored.emit(this.#read(report)));
    return this.plugin !== undefined;
  }

  async getProducts(productNames: readonly string[]): Promise<ProductDetails[]> {
    const missing = productNames.filter((name) => !this.#details.getSkuDetails(name));
    if (missing.length > 0)
      for (const json of (await this.plugin?.products(missing)) ?? []) this.#details.setSkuDetails(skuDetailsOf(json));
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
    const order = await this.dialect.order(ticket);
    this.purchaseRequested.emit(productName);
    const answer = await this.plugin.buy(productName, order);
    return answer.code === 'OK' ? this.#read(answer.report) : unpaidPurchase(this.purchaseType, productName, answer.code, answer.message);
  }

  async getPurchases(): Promise<Purchase[]> {
    return ((await this.plugin?.purchases('inapp')) ?? []).map((report) => this.#read(report));
  }
  async getSubscriptions(): Promise<Purchase[]> {
    const reports = (await this.plugin?.purchases('subs')) ?? [];
    return reports.map((report) => ({ ...this.#read(report), skuType: 'Subscription', autoRenewableSubscription: true }));
  }

  async fulfill({ storeId }: Purchase): Promise<boolean> {
    await this.plugin?.finish(storeId);
    return this.plugin !== undefined;
  }

  /** A report that can't be read is an incomplete purchase; it must not hide the others. */
  #read(report: Report): Purchase {
    try {
      const read = this.dialect.read(report);
      return purchaseOf(this.purchaseType, read.productName, read);
    } catch (error) {
      log.error('A report of the store cannot be read', error);
      return purchaseOf(this.purchaseType, '');
    }
  }
}

function readSigned({ purchaseData, signature }: SignedReport) {
  const data = purchaseDataOf(purchaseData);
  return {
    productName: data.productId,
    status: data.purchaseState === 0 ? ('PURCHASED' as const) : ('PENDING' as const),
    storeId: data.purchaseToken,
    developerPayload: appTxnIdSafe(data) ?? data.developerPayload,
    values: { signedData: purchaseData, signature },
  };
}

/** Google Play, the Galaxy store, the canvas page and our own site. */
export const signedStore = (type: PurchaseType, plugin: SignedBilling | undefined): IStorePurchaseService =>
  new BillingAdapter(type, plugin, { order: (developerPayload) => ({ developerPayload }), read: readSigned });

export const amazonStore = (plugin: BillingPlugins['amazonStore'] | undefined): IStorePurchaseService =>
  new BillingAdapter<undefined, AmazonReport>('AMAZON', plugin, {
    order: () => undefined,
    read: ({ sku, userId, receiptId }) => ({ productName: sku, storeId: receiptId, values: { amazonUserId: userId, token: receiptId } }),
  });

export const windowsStore = (plugin: BillingPlugins['windowsStore'] | undefined): IStorePurchaseService =>
  new BillingAdapter<undefined, WindowsReport>('UNIVERSAL_WINDOWS_PLATFORM', plugin, {
    order: () => undefined,
    read: ({ productId, offerId, transactionId, receipt }) => ({
      productName: productId,
      storeId: transactionId,
      values: { clearingCompanyOfferId: offerId, clearingCompanyTransactionId: transactionId, signedData: receipt },
    }),
  });

async function authenticate(plugin: BillingPlugins['prasStore'], { userId, sessionId }: Player): Promise<AuthenticationInfo> {
  const token = await plugin.authenticate(userId, sessionId);
  if (token === 'null')
    logger('AuthenticationInfo', Category.PAYMENTS).warn('Authentication token is "null" string rather than empty value.');
  return { userId, sessionId, appUserToken: token === 'null' ? null : token };
}
type Player = Pick<AuthenticationInfo, 'userId' | 'sessionId'>;

/** `player` is read with each order, since the session's id changes. */
export const prasStore = (
  plugin: BillingPlugins['prasStore'] | undefined,
  player: () => Player,
  configuration: PrasConfiguration,
): IStorePurchaseService =>
  new BillingAdapter('PRAS', plugin, {
    beforeConnecting: () => plugin?.configure(configuration),
    async order(ticket) {
      const { appUserToken } = await authenticate(plugin!, player());
      if (!appUserToken) log.warn('APP_USER_TOKEN is missing or empty');
      return { ...(appUserToken && { APP_USER_TOKEN: appUserToken }), APP_TRANSACTION_ID: ticket };
    },
    read: readSigned,
  });
