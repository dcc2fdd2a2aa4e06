import { type BusEvent, isServed } from '../../runtime/bus.ts';
import { at, clock } from '../../runtime/clock.ts';
import { days, minutes } from '../../runtime/durations.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { doubtAll } from '../../runtime/live.ts';
import { Category, logger } from '../../runtime/log.ts';
import { isOutOfReach, Unreachable } from '../../runtime/server.ts';
import { IGamerSettings } from '../../runtime/settings.ts';
import { every } from '../../runtime/signal.ts';
import { AsyncSemaphore } from '../../runtime/turns.ts';
import { patience, within } from '../billing/patience.ts';
import { type IStorePurchaseService, isSame, isValid, type Purchase, purchaseText } from '../billing/purchase.ts';
import { deviceStore } from '../billing/stores.ts';
import { ExternalPayments } from '../external/api.ts';
import { pageCache } from '../pages/service.ts';
import { Payments, recoveredPayments } from './events.ts';
import { PurchaseObserver } from './observer.ts';
import { describeError, isDecided, isPaid, newPayment, type Payment, type PaymentExtra } from './payment.ts';
import { PaymentStorage } from './storage.ts';
import { cancelTransaction } from './transactions.ts';
import { PaymentVerifier } from './verifier.ts';

const log = logger('PaymentService', Category.PAYMENTS);

const isMoney = ({ extra }: Payment) => extra.currencyId === 'MONEY';
/**
 * Milliseconds that an order waits for whoever has never said whether it was paid. A store may take days. Our own server
 * knows at once, and this is longer than all repetitions of our request together.
 */
const patienceFor = (payment: Payment) => (isMoney(payment) ? days(3) : minutes(3));

/** Stores mostly list only what is paid, so that by then we take it that the cash never came, or that the parent has said no. */
const consentMs = days(1);
const waitsForConsent = ({ purchase, createdAt }: Payment) =>
  purchase?.status === 'PENDING' && purchase.error === 'NONE' && clock.now() - createdAt < consentMs;

/** Milliseconds after which our server is first asked again. */
const soon = 10_000;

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
 * Purchases and recoveries take turns, so no payment is ever worked on twice at once. A recovery that a player has to wait
 * for gives way after some seconds, and begins anew when they are through.
 */
class PaymentService {
  readonly storage: PaymentStorage;
  readonly #observer: PurchaseObserver;
  readonly #verifier: PaymentVerifier;
  readonly #turn = new AsyncSemaphore(1);
  /** By the store's ids: a store may list a purchase for a while after it is finished. */
  readonly #toldAsDelivered = new Set<string>();
  /** Delivered while nobody waited for them, until they have been announced; by their ids. */
  readonly late = new Map<string, { readonly payment: Payment; isTold: boolean }>();
  /** Orders that will be asked about again, by their ids. */
  readonly #openOrders = new Set<string>();
  #recovering: Host | undefined;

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
      await within(this.session, patience.answer, (me) => this.#recover(me, isPaid));
      await this.#ensureProductFulfilled(payment);
      if (payment.error !== 'NONE' || payment.purchase || !isWanted() || !this.#save(payment)) return;
      const ticket = payment.extra.transactionId;
      try {
        payment.purchase = await this.session.wait(checkout ? checkout(productName, ticket) : this.store.purchase(productName, ticket));
      } catch (error) {
        passEnd(error);
        log.error(`Failed to purchase [ProductName = "${productName}"].`, error);
        return void Object.assign(payment, { error: 'STORE_FAILED', errorDescription: describeError(error) });
      }
      const { status, error, errorDescription } = payment.purchase;
      if (status === 'FAILED') {
        const isPending =
          error === 'ITEM_ALREADY_OWNED' && this.storage.all.some((one) => one.productName === productName && waitsForConsent(one));
        Object.assign(payment, { error: isPending ? 'PRODUCT_IS_PENDING' : 'STORE_FAILED', errorDescription: errorDescription || error });
      }
      // After an error of its own a store may sell all the same, so that one stays.
      if (status === 'USER_CANCELED' || (status === 'FAILED' && error !== 'ERROR')) return this.storage.remove(payment);
      this.storage.update(payment);
      if (isPaid(payment)) await this.#settle(this.session, payment, false);
    });
  }

  /** Pays from one of the player's own balances. If its answer is lost, the recovery only asks what became of it. */
  buyWithBalance(extra: Partial<PaymentExtra>): Promise<Payment> {
    return this.#mainFlow(newPayment('', extra), async (payment) => {
      if (this.#save(payment)) await this.#settleSoon(payment);
    });
  }

  /** The last order for the same thing that the player hasn't got yet. */
  openOrder(what: string): Payment | undefined {
    return this.storage.all.findLast(({ extra, isReported }) => extra.what === what && !isReported);
  }

  /**
   * Another tap for the same thing: goes on with the order that is still open, in place of a new one. Nothing where nobody has
   * paid for it, so that the sale begins anew; no payment where it has come meanwhile, and the player hears of that anyway.
   */
  async goOn(what: string): Promise<{ readonly payment?: Payment } | undefined> {
    const order = this.openOrder(what);
    if (!order) return undefined;
    return this.#inTurn(async () => {
      const { paymentId } = order;
      const payment = this.storage.all.find((one) => one.paymentId === paymentId);
      if (!payment) return this.#toldAsDelivered.has(paymentId) ? {} : undefined;
      if (isMoney(payment)) {
        if (!isPaid(payment)) payment.purchase = await this.#purchaseOf(payment);
        if (!payment.purchase) return undefined;
        if (isPaid(payment)) await this.#settleSoon(payment);
        return { payment };
      }
      payment.createdAt = clock.now();
      await this.#settleSoon(payment); // by the same ticket: the server charges it once, however often it hears of it
      if (payment.verifyStatus === 'VERIFIED' || payment.verifyStatus === 'NEED_RETRY') return { payment };
      this.#giveUp(payment);
      return undefined;
    });
  }

  /** What has become of the order for the same thing; nothing where nobody has paid for it. It charges nothing. */
  async settle(what: string): Promise<'delivered' | 'pending' | undefined> {
    const order = this.openOrder(what);
    if (!order) return undefined;
    const isIt = ({ paymentId }: Payment) => paymentId === order.paymentId;
    const isThrough = await within(this.session, patience.answer, () => this.recover(isIt).then(() => true));
    if (this.#toldAsDelivered.has(order.paymentId)) return 'delivered';
    const kept = this.storage.all.find(isIt);
    if (!kept) return undefined;
    const isPending = isMoney(kept)
      ? isPaid(kept) || (await this.#purchaseOf(kept)) !== undefined
      : !isThrough || kept.verifyStatus === 'NEED_RETRY';
    return isPending ? 'pending' : undefined;
  }

  /** Goes on with all that the device has kept and the stores still hold. Gives the failure of one that was out of reach: it may hold more. */
  async recover(matters = (_kept: Payment) => true): Promise<unknown> {
    this.session.publish(Payments.requestingRecovery);
    const run = async (me: Host) => {
      this.#recovering = me;
      return { missed: await this.#recover(me, matters) };
    };
    for (;;) {
      const done = await this.#turn.run(this.session, () => this.session.run(run));
      if (done) return done.missed;
    }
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

  /** For a player who waits. */
  async #inTurn<R>(work: () => Promise<R>): Promise<R> {
    const hurry = this.session.on(every(patience.answer), () => this.#recovering?.end());
    return this.#turn.run(this.session, () => {
      hurry();
      return work();
    });
  }

  #mainFlow(payment: Payment, run: (payment: Payment) => Promise<void>): Promise<Payment> {
    return this.#inTurn(async () => {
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

  /** A server that is silent must not keep the player waiting: the recovery asks later what has become of it. */
  async #settleSoon(payment: Payment): Promise<void> {
    const isThrough = await within(this.session, patience.answer, (me) => this.#settle(me, payment, false).then(() => true));
    if (isThrough) return;
    payment.verifyStatus = 'NEED_RETRY';
    this.storage.update(payment);
    this.#askAgain(payment);
  }

  /** What the checkout and the store hold. One that is down must not hold back what was paid at the other. */
  async #held(me: Host): Promise<{ readonly purchases: readonly Purchase[]; readonly missed?: unknown }> {
    const purchases: Purchase[] = [];
    let missed: unknown;
    const ofCheckout = async () => {
      const approved = isServed(this.session, ExternalPayments.approved) ? await me.ask(ExternalPayments.approved) : [];
      if (approved === 'OUT_OF_REACH') throw new Unreachable('The checkout is out of reach');
      return approved;
    };
    const ofStore = async () => ((await this.initialize()) ? this.getPurchasesAndSubscriptions() : []);
    for (const held of [ofCheckout, ofStore]) {
      try {
        purchases.push(...(await me.wait(held())));
      } catch (error) {
        passEnd(error);
        log.error('The store has not told its purchases', error);
        if (isOutOfReach(error)) missed = error;
      }
    }
    return { purchases, missed };
  }

  /** Nothing where nobody has paid for it. It may also wait for cash or a parent's consent. */
  async #purchaseOf(payment: Payment): Promise<Purchase | undefined> {
    const held = await within(this.session, patience.answer, (me) => this.#held(me));
    const known = held?.purchases.find((purchase) => this.#paymentFor(purchase).paymentId === payment.paymentId);
    return known ?? (waitsForConsent(payment) ? payment.purchase : undefined);
  }

  async #recover(me: Host, matters: (kept: Payment) => boolean): Promise<unknown> {
    const paid: Payment[] = [];
    const { purchases, missed } = await this.#held(me);
    for (const purchase of purchases.filter(({ status }) => status === 'PURCHASED')) {
      paid.push(this.#paymentFor(purchase));
      this.storage.update(paid.at(-1)!);
    }
    const kept = this.storage.all.filter((payment) => !paid.some(({ paymentId }) => paymentId === payment.paymentId));
    for (const payment of [...paid, ...kept.filter(matters)]) await this.#runRecoveryFlow(me, payment);
    return missed;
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

  async #runRecoveryFlow(me: Host, payment: Payment): Promise<void> {
    log.info(`Recovery flow started [ProductName = "${payment.productName}"].`);
    this.session.publish(Payments.purchaseRecoveryStarted, payment);
    if (!isDecided(payment)) Object.assign(payment, { error: 'NONE', errorDescription: '' });
    this.#observer.onPaymentInProcess(payment, true);
    await this.#settle(me, payment, true);
    this.#observer.onPaymentResult(payment, true);
    log.info(`Recovery flow completed [ProductName = "${payment.productName}"].`);
  }

  async #settle(me: Host, payment: Payment, isRecovery: boolean): Promise<void> {
    if (!isDecided(payment)) await this.#verify(me, payment, isRecovery);
    if (!isDecided(payment)) {
      if (isRecovery && this.#dropIfUnpaid(payment)) return;
      return isMoney(payment) ? undefined : this.#askAgain(payment);
    }
    const isFinished = !isPaid(payment) || (await this.#fulfill(me, payment, isRecovery));
    if (!payment.isReported) this.#report(payment, isRecovery);
    if (isFinished) this.storage.remove(payment);
    else this.storage.update({ ...payment, isReported: true });
  }

  async #verify(me: Host, payment: Payment, isRecovery: boolean): Promise<void> {
    const { purchase, productName, extra } = payment;
    const hasProof = purchase !== undefined && isPaid(payment) && isValid(purchase);
    if (isPaid(payment) && !hasProof) log.warn('PaymentService Try verify invalid purchase');
    try {
      if (hasProof || (!purchase && !isRecovery)) await this.#verifier.verify(me, payment, isRecovery);
      else if (isRecovery && extra.transactionId) await this.#verifier.askStatus(me, payment, isRecovery);
    } catch (error) {
      passEnd(error);
      log.error(`Failed to verify purchase [ProductName = "${productName}"].`, error);
      Object.assign(payment, { verifyStatus: 'NEED_RETRY', error: 'VERIFY_FAILED_WITH_EXCEPTION', errorDescription: describeError(error) });
    }
    this.storage.update(payment);
  }

  /** What our server has charged should come soon, and an order that it never charged must end. */
  #askAgain(payment: Payment): void {
    const { paymentId, createdAt } = payment;
    if (this.#openOrders.has(paymentId)) return;
    this.#openOrders.add(paymentId);
    const [now, end] = [clock.now(), createdAt + patienceFor(payment)];
    const next = now < end ? Math.min(end, now + Math.max(soon, now - createdAt)) : now + patienceFor(payment);
    this.session.start(async (me) => {
      await me.next(at(next));
      this.#openOrders.delete(paymentId);
      await this.recover((one) => one.paymentId === paymentId);
    });
  }

  /** The server knows of no payment, and neither does the store. */
  #dropIfUnpaid(payment: Payment): boolean {
    const { verifyStatus, createdAt } = payment;
    const isOpen = verifyStatus !== 'NOT_VERIFIED' || (isPaid(payment) && isValid(payment.purchase!));
    if (isOpen || clock.now() - createdAt < patienceFor(payment)) return false;
    this.#giveUp(payment);
    if (!isMoney(payment)) this.session.publish(Payments.purchaseRecoverFailed, payment);
    return true;
  }

  #giveUp(payment: Payment): void {
    this.storage.remove(payment);
    this.session.start((me) => cancelTransaction(me, payment.extra.transactionId));
  }

  async #fulfill(me: Host, payment: Payment, isRecovery: boolean): Promise<boolean> {
    const purchase = payment.purchase!;
    try {
      const finishing =
        purchase.purchaseType === 'EXTERNAL' ? me.ask(ExternalPayments.acknowledge, purchase) : this.store.fulfill(purchase, isRecovery);
      if (await me.wait(finishing)) return true;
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
    if (isVerified) {
      this.#toldAsDelivered.add(id).add(payment.paymentId);
      this.session.get(pageCache).forget();
      doubtAll(this.session, 'movedByPurchases');
    }
    if (isVerified && isRecovery) this.late.set(payment.paymentId, { payment, isTold: false });
    this.session.publish(isVerified ? good! : bad!, payment);
    if (isVerified && isRecovery) this.session.get(recoveredPayments).emit(payment);
  }

  async #ensureProductFulfilled(payment: Payment): Promise<void> {
    try {
      const held = (await this.session.wait(this.store.getPurchases())).filter(({ productName }) => productName === payment.productName);
      const waiting = held.find(({ status }) => status === 'PENDING'); // for cash, or a parent's consent
      if (waiting && this.#paymentFor(waiting).extra.what === payment.extra.what) payment.purchase = waiting;
      else if (waiting) payment.error = 'PRODUCT_IS_PENDING';
      else if (held.length > 0) payment.error = 'PRODUCT_IS_UNFULFILLED';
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
