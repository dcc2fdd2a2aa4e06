import { type BusEvent, isServed } from '../../runtime/bus.ts';
import { clock } from '../../runtime/clock.ts';
import { days } from '../../runtime/durations.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { IGamerSettings } from '../../runtime/settings.ts';
import { AsyncSemaphore } from '../../runtime/turns.ts';
import { type IStorePurchaseService, isSame, isValid, type Purchase, purchaseText } from '../billing/purchase.ts';
import { deviceStore } from '../billing/stores.ts';
import { ExternalPayments } from '../external/api.ts';
import { Payments, recoveredPayments } from './events.ts';
import { PurchaseObserver } from './observer.ts';
import { describeError, isDecided, isPaid, newPayment, type Payment, type PaymentExtra } from './payment.ts';
import { PaymentStorage } from './storage.ts';
import { cancelTransaction } from './transactions.ts';
import { PaymentVerifier } from './verifier.ts';

const log = logger('PaymentService', Category.PAYMENTS);

/** Milliseconds that a payment waits for a store which has never said whether it was paid. */
const patience = days(3);

/** Takes the money in place of the device's store. */
export type Checkout = (productName: string, ticket: string) => Promise<Purchase>;

/** The end of the session is no failure of a step: nothing may go on after it. */
function passEnd(error: unknown): void {
  if (error instanceof Ended) throw error;
}

/**
 * Brings every payment to its end, in this session or a later one:
 *
 *   saved ──sheet──▶ paid, saved ──server──▶ decided, saved ──▶ finished in the store ──▶ told ──▶ forgotten
 *
 * Each step may be repeated without harm, and the recovery goes on from the last one that was saved.
 * Purchases and recoveries take turns, so no payment is ever worked on twice at once.
 */
class PaymentService {
  readonly storage: PaymentStorage;
  readonly #observer: PurchaseObserver;
  readonly #verifier: PaymentVerifier;
  readonly #turn = new AsyncSemaphore(1);
  /** By the store's ids: a store may list a purchase for a while after it is finished. */
  readonly #toldAsDelivered = new Set<string>();

  constructor(
    private readonly session: Host,
    private readonly store: IStorePurchaseService,
  ) {
    this.storage = new PaymentStorage(session.get(IGamerSettings));
    this.#observer = new PurchaseObserver(session);
    this.#verifier = new PaymentVerifier(session, this.#observer);
    session.on(store.purchaseRestored, () => this.recover(isPaid));
    session.on(store.purchaseRequested, (product) => session.publish(Payments.purchaseRequested, product));
  }

  async initialize(): Promise<boolean> {
    const isReady = await this.session.wait(this.store.initialize());
    if (!isReady) log.warn('Initialization failed.');
    return isReady;
  }

  /** Sells one product in the store. `isWanted` is asked last before the store's sheet opens; from then on nothing stops the payment. */
  buy(productName: string, extra: Partial<PaymentExtra>, isWanted = () => true, checkout?: Checkout): Promise<Payment> {
    return this.#mainFlow(newPayment(productName, extra), async (payment) => {
      // The store doesn't sell what it still holds. One that can't be reached now may sell all the same, or says itself that it doesn't.
      await this.#recover(isPaid);
      await this.#ensureProductFulfilled(payment);
      if (payment.error !== 'NONE' || !isWanted() || !this.#save(payment)) return;
      const ticket = payment.extra.transactionId;
      try {
        payment.purchase = await this.session.wait(checkout ? checkout(productName, ticket) : this.store.purchase(productName, ticket));
      } catch (error) {
        passEnd(error);
        log.error(`Failed to purchase [ProductName = "${productName}"].`, error);
        return void Object.assign(payment, { error: 'STORE_FAILED', errorDescription: describeError(error) });
      }
      const { status, error, errorDescription } = payment.purchase;
      if (status === 'FAILED') Object.assign(payment, { error: 'STORE_FAILED', errorDescription: errorDescription || error });
      // After an error of its own a store may sell all the same, so that one stays.
      if (status === 'USER_CANCELED' || (status === 'FAILED' && error !== 'ERROR')) return this.storage.remove(payment);
      this.storage.update(payment);
      if (isPaid(payment)) await this.#settle(payment, false);
    });
  }

  /** Pays from one of the player's own balances. If its answer is lost, the recovery only asks what became of it. */
  buyWithBalance(extra: Partial<PaymentExtra>): Promise<Payment> {
    return this.#mainFlow(newPayment('', extra), async (payment) => {
      if (this.#save(payment)) await this.#settle(payment, false);
    });
  }

  /** Goes on with all that the device has kept and the store still holds. */
  recover(matters = (_kept: Payment) => true): Promise<void> {
    this.session.publish(Payments.requestingRecovery);
    return this.#turn.run(this.session, () => this.#recover(matters));
  }

  async getPurchasesAndSubscriptions(): Promise<Purchase[]> {
    const purchases = this.#complete(await this.session.wait(this.store.getPurchases()), 'getPurchasesAndSubscriptions.purchases');
    const subscriptions = this.#complete(
      await this.session.wait(this.store.getSubscriptions()),
      'getPurchasesAndSubscriptions.subscriptions',
    );
    return [...purchases, ...subscriptions];
  }

  async getSubscriptions(): Promise<Payment[]> {
    if (!(await this.initialize())) return [];
    return this.#complete(await this.session.wait(this.store.getSubscriptions()), 'getSubscriptions').map((one) => this.#paymentFor(one));
  }

  #mainFlow(payment: Payment, run: (payment: Payment) => Promise<void>): Promise<Payment> {
    return this.#turn.run(this.session, async () => {
      this.#observer.onPaymentInProcess(payment, false);
      await run(payment);
      this.#observer.onPaymentResult(payment, false);
      const hasFailed = payment.error !== 'NONE' && payment.verifyStatus === 'NOT_VERIFIED';
      if (hasFailed) this.session.publish(Payments.purchaseFailed, payment);
      return payment;
    });
  }

  #save(payment: Payment): boolean {
    const isSaved = this.storage.update(payment);
    if (!isSaved) payment.error = 'STORAGE_FAILED';
    return isSaved;
  }

  async #recover(matters: (kept: Payment) => boolean): Promise<void> {
    const paid: Payment[] = [];
    const ofCheckout = async () => (isServed(this.session, ExternalPayments.approved) ? this.session.ask(ExternalPayments.approved) : []);
    const ofStore = async () => ((await this.initialize()) ? this.getPurchasesAndSubscriptions() : []);
    // One that is down must not hold back what was paid at the other.
    for (const held of [ofCheckout, ofStore]) {
      try {
        for (const purchase of (await held()).filter(({ status }) => status === 'PURCHASED')) {
          paid.push(this.#paymentFor(purchase));
          this.storage.update(paid.at(-1)!);
        }
      } catch (error) {
        passEnd(error);
        log.error('The store has not told its purchases', error);
      }
    }
    const kept = this.storage.all.filter((payment) => !paid.some(({ paymentId }) => paymentId === payment.paymentId));
    for (const payment of [...paid, ...kept.filter(matters)]) await this.#runRecoveryFlow(payment);
  }

  /** The kept payment that a report of the store belongs to, or a new one. Stores that hand no ticket back are matched by product. */
  #paymentFor(purchase: Purchase): Payment {
    const { developerPayload: transactionId, productName } = purchase;
    const kept = this.storage.all;
    const isIts = (payment: Payment) =>
      transactionId ? payment.extra.transactionId === transactionId : payment.productName === productName;
    const unpaid = kept.filter((one) => !(isPaid(one) && isValid(one.purchase!)) && isIts(one));
    const payment =
      kept.find((one) => isSame(purchase, one.purchase)) ??
      unpaid.findLast((one) => one.purchase?.status !== 'FAILED') ??
      unpaid.at(-1) ??
      newPayment(productName, { transactionId, currencyId: 'MONEY' });
    return { ...payment, purchase };
  }

  async #runRecoveryFlow(payment: Payment): Promise<void> {
    log.info(`Recovery flow started [ProductName = "${payment.productName}"].`);
    this.session.publish(Payments.purchaseRecoveryStarted, payment);
    if (!isDecided(payment)) Object.assign(payment, { error: 'NONE', errorDescription: '' });
    this.#observer.onPaymentInProcess(payment, true);
    await this.#settle(payment, true);
    this.#observer.onPaymentResult(payment, true);
    log.info(`Recovery flow completed [ProductName = "${payment.productName}"].`);
  }

  async #settle(payment: Payment, isRecovery: boolean): Promise<void> {
    if (!isDecided(payment)) await this.#verify(payment, isRecovery);
    if (!isDecided(payment)) return isRecovery ? this.#dropIfUnpaid(payment) : undefined;
    const isFinished = !isPaid(payment) || (await this.#fulfill(payment, isRecovery));
    if (!payment.isReported) this.#report(payment, isRecovery);
    if (isFinished) this.storage.remove(payment);
    else this.storage.update({ ...payment, isReported: true });
  }

  async #verify(payment: Payment, isRecovery: boolean): Promise<void> {
    const { purchase, productName, extra } = payment;
    const hasProof = purchase !== undefined && isPaid(payment) && isValid(purchase);
    if (isPaid(payment) && !hasProof) log.warn('PaymentService Try verify invalid purchase');
    try {
      if (hasProof || (!purchase && !isRecovery)) await this.#verifier.verify(payment, isRecovery);
      else if (isRecovery && extra.transactionId) await this.#verifier.askStatus(payment, isRecovery);
    } catch (error) {
      passEnd(error);
      log.error(`Failed to verify purchase [ProductName = "${productName}"].`, error);
      Object.assign(payment, { verifyStatus: 'NEED_RETRY', error: 'VERIFY_FAILED_WITH_EXCEPTION', errorDescription: describeError(error) });
    }
    this.storage.update(payment);
  }

  /** The server knows of no payment, and neither does the store. */
  #dropIfUnpaid(payment: Payment): void {
    const { verifyStatus, createdAt, extra } = payment;
    if (verifyStatus !== 'NOT_VERIFIED' || (isPaid(payment) && isValid(payment.purchase!)) || clock.now() - createdAt < patience) return;
    this.storage.remove(payment);
    this.session.start((me) => cancelTransaction(me, extra.transactionId));
  }

  async #fulfill(payment: Payment, isRecovery: boolean): Promise<boolean> {
    const purchase = payment.purchase!;
    try {
      const finishing =
        purchase.purchaseType === 'EXTERNAL'
          ? this.session.ask(ExternalPayments.acknowledge, purchase)
          : this.store.fulfill(purchase, isRecovery);
      if (await this.session.wait(finishing)) return true;
      log.warn(`Failed to fulfill purchase [${purchaseText(purchase)}].`);
      payment.warning = 'FULFILL_FAILED';
    } catch (error) {
      passEnd(error);
      log.error(`Failed to fulfill purchase [${purchaseText(purchase)}]`, error);
      Object.assign(payment, { warning: 'FULFILL_FAILED_WITH_EXCEPTION', warningDescription: describeError(error) });
    }
    return false;
  }

  #report(payment: Payment, isRecovery: boolean): void {
    const [good, bad]: BusEvent<Payment>[] = isRecovery
      ? [Payments.purchaseRecovered, Payments.purchaseRecoverFailed]
      : [Payments.purchased, Payments.purchaseFailed];
    const isVerified = payment.verifyStatus === 'VERIFIED';
    const id = payment.purchase?.storeId || payment.paymentId;
    if (this.#toldAsDelivered.has(id)) return;
    if (isVerified) this.#toldAsDelivered.add(id);
    this.session.publish(isVerified ? good! : bad!, payment);
    if (isVerified && isRecovery) this.session.get(recoveredPayments).emit(payment);
  }

  async #ensureProductFulfilled(payment: Payment): Promise<void> {
    try {
      const held = await this.session.wait(this.store.getPurchases());
      if (held.some(({ productName }) => productName === payment.productName)) payment.error = 'PRODUCT_IS_UNFULFILLED';
    } catch (error) {
      passEnd(error);
      log.error(`Failed to check if purchase is unfulfilled [ProductName = "${payment.productName}"].`, error);
      Object.assign(payment, { warning: 'CHECK_IS_FULLFILLED_ERROR', warningDescription: describeError(error) });
    }
  }

  #complete(purchases: readonly Purchase[], place: string): Purchase[] {
    for (const purchase of purchases) if (!isValid(purchase)) this.#observer.onGetInvalidPurchaseFromStore(purchase, place);
    return purchases.filter(isValid);
  }
}
export const paymentService = perSession((session) => new PaymentService(session, session.get(deviceStore)));
