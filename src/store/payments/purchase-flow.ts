import { covered } from '../../framework/popups/waiting.ts';
import { holdInterruptions, interrupt } from '../../framework/screen/interrupt.ts';
import { type Host, perSession, Session } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import type { CurrencyId } from '../../runtime/server/kinds.ts';
import { wallet } from '../../runtime/wallet.ts';
import { words } from '../../runtime/words.ts';
import { GlimStore } from '../api.ts';
import { secondCurrencies } from '../balance/currencies.ts';
import { ExternalPayments, mayChooseMethod } from '../external/api.ts';
import { currentOption, type PageOption } from '../pages/page.ts';
import { postProcess } from '../rewards/collect.ts';
import { DEFAULT_OFFER_TRIGGER, Payments, type RefillTrigger } from './events.ts';
import { goOnPaying, pay, priceToPay } from './payment-flow.ts';
import { paymentService } from './payment-service.ts';
import { newPayment, type Payment, rewardsOfPayment } from './payment.ts';
import { receiptOf, showFailurePopup, showSuccessPopup } from './popups.ts';
import { type PurchaseFlowResult, type PurchaseRequest, unsold, whatOf } from './request.ts';

type Funds = 'ENOUGH' | 'REFILLED' | 'DECLINED' | 'NOT_ENOUGH';

/** Whether the player can pay, after they have been offered more where a trigger is given. */
async function ensureFunds(host: Host, currencyId: CurrencyId, cost: number, trigger: RefillTrigger | undefined): Promise<Funds> {
  const balances = host.get(secondCurrencies);
  const missing = async () => {
    if (balances.getCurrencyBalance(currencyId) < cost) await host.attempt(balances.refreshBalance('WITH_ANIMATION'));
    return cost - balances.getCurrencyBalance(currencyId);
  };
  const lacks = await missing();
  if (lacks <= 0) return 'ENOUGH';
  if (trigger === undefined) return 'NOT_ENOUGH';
  const wasOffered = trigger !== DEFAULT_OFFER_TRIGGER && (await host.ask(Payments.offerRefill, { currencyId, trigger, missing: lacks }));
  if (!wasOffered)
    await host.ask(GlimStore.open, { tab: currencyId === 'GLIM_BUCKS' ? currencyId : 'GEMS', activationSource: 'currency_refill' });
  return (await missing()) <= 0 ? 'REFILLED' : 'DECLINED';
}

const refreshBalances = (session: Host) => session.start(() => session.get(secondCurrencies).refreshBalance('WITH_ANIMATION'));

/** What every delivered purchase changes, whoever has waited for it. */
function afterDelivery(session: Host, payment: Payment): void {
  session.start(() => postProcess(session, rewardsOfPayment(payment)));
  if (payment.extra.currencyId !== 'MONEY') refreshBalances(session);
}

/** Bucks buy what money buys: packs with more in them than the small popup names. */
const showReceipt = (host: Host, payment: Payment, release?: Undo): Promise<void> =>
  showSuccessPopup(host, receiptOf(payment, release), ['MONEY', 'GLIM_BUCKS'].includes(payment.extra.currencyId));

/** For a purchase that nobody waits for any more: the player is told as soon as nothing else is on the screen. */
export async function announceDelivery(session: Host, payment: Payment): Promise<void> {
  if (payment.extra.currencyId !== 'MONEY') refreshBalances(session);
  const { late } = session.get(paymentService);
  try {
    await session.get(wallet).confirm();
    await interrupt(session, { rank: 'recovery', in: ['LOBBY', 'GAME'] }, async (me) => {
      const isTold = late.get(payment.paymentId)?.isTold;
      late.delete(payment.paymentId);
      if (!isTold) await showReceipt(me, payment);
    });
  } finally {
    late.delete(payment.paymentId);
    if (!session.ended) afterDelivery(session, payment);
  }
}

/** An order that the player was told to be on its way has come to nothing. They still have what it would have cost. */
export async function announceFailure(session: Host, payment: Payment): Promise<void> {
  refreshBalances(session);
  await interrupt(session, { rank: 'recovery', in: ['LOBBY', 'GAME'] }, (me) => showFailurePopup(me, { ...unsold('FAILED'), payment }));
}

/** Covers the screen, unless the caller does. What is delivered after the screen has gone is told later. */
function payWithOverlay<R extends PurchaseFlowResult | undefined>(
  host: Host,
  { overlay }: PurchaseRequest,
  paying: (me: Host) => Promise<R>,
): Promise<R | undefined> {
  const session = host.get(Session);
  const announce = (result: R) => {
    if (result?.outcome !== 'delivered') return;
    session.get(paymentService).late.set(result.payment!.paymentId, { payment: result.payment!, isTold: false });
    session.publish(Payments.purchasedUnseen, result.payment!);
    session.start(() => announceDelivery(session, result.payment!));
  };
  const work = (me: Host) => me.wait(paying(me), announce);
  return overlay === false ? work(host) : covered(host, work, { text: words(host, 'payments_waiting'), longest: Infinity });
}

async function checkBalance(host: Host, option: PageOption, request: PurchaseRequest): Promise<PurchaseFlowResult | undefined> {
  const { currencyId, cost } = priceToPay(option, request);
  if (currencyId === 'MONEY' || currencyId === 'FREE') return undefined;
  const funds = await ensureFunds(host, currencyId, cost, request.refill?.[currencyId]);
  if (funds === 'NOT_ENOUGH')
    return { ...unsold('FAILED'), payment: { ...newPayment('', { currencyId, cost }), error: 'NOT_ENOUGH_BALANCE' } };
  return funds === 'DECLINED' || (funds === 'REFILLED' && request.autoResumePayment === false) ? unsold('CANCELED') : undefined;
}

/** Where money can be paid in several ways, the player chooses. Nothing when they turn back. */
async function withMethod(host: Host, option: PageOption, request: PurchaseRequest): Promise<PurchaseRequest | undefined> {
  if (priceToPay(option, request).currencyId !== 'MONEY' || !mayChooseMethod(host)) return request;
  const { type } = await host.ask(ExternalPayments.chooseMethod, option);
  return type && (type === 'GLIM_BUCKS' ? { ...request, payWith: type } : { ...request, isExternal: type === 'EXTERNAL' });
}

/** Tells the player what has come of it, and does what follows. The bar counts up only when they collect. */
async function tell<R extends PurchaseFlowResult | undefined>(host: Host, request: PurchaseRequest, paying: () => Promise<R>): Promise<R> {
  const { popups = 'ALL_POPUPS' } = request;
  const [session, purse] = [host.get(Session), host.get(wallet)];
  const release = host.own(purse.hold());
  const letOthersShow = holdInterruptions(host); // what the purchase has brought besides comes after its receipt
  try {
    const result = await paying();
    if (!result) return result;
    const { outcome, payment } = result;
    const isMoney = payment?.extra.currencyId === 'MONEY';
    if (outcome !== 'delivered') {
      if (payment?.extra.transactionId && !isMoney) refreshBalances(session); // it may have been charged all the same
      if (popups === 'ALL_POPUPS' || popups === 'NO_SUCCESS_POPUP') await showFailurePopup(host, result);
      return result;
    }
    try {
      await host.wait(purse.confirm());
      if (popups === 'ALL_POPUPS' || popups === 'NO_FAIL_POPUP') await showReceipt(host, payment!, release);
    } catch (error) {
      if (host.ended) throw error;
      host.report(error); // a popup that fails has taken nothing from the player
    } finally {
      if (!session.ended) afterDelivery(session, payment!);
    }
    return result;
  } finally {
    release();
    letOthersShow();
  }
}

/** Goes on with an order for the same thing that was left open. Nothing where there is none, so that it can be sold. */
async function finishOpenOrder(host: Host, option: PageOption, request: PurchaseRequest): Promise<PurchaseFlowResult | undefined> {
  const [session, what] = [host.get(Session), whatOf(option, request)];
  if (!session.get(paymentService).openOrder(what)) return undefined;
  return tell(host, request, async () => {
    let isThere = true;
    const result = await payWithOverlay(host, request, async () => {
      const settled = await goOnPaying(session, what);
      isThere = settled !== undefined;
      return settled;
    });
    return isThere ? (result ?? unsold('CANCELED')) : undefined;
  });
}

export const settleOpenOrder = (host: Host, what: string) => host.get(paymentService).settle(what);

/** It has come while the price was still on the screen, and the player doesn't know yet: they read of it in place of paying again. */
async function tellOfLate(host: Host, what: string): Promise<boolean> {
  const come = [...host.get(paymentService).late.values()].find(({ payment, isTold }) => !isTold && payment.extra.what === what);
  if (!come) return false;
  come.isTold = true;
  await showReceipt(host, come.payment);
  return true;
}

/** For what a late payment has brought besides: its receipt comes first. */
export async function showLateReceipts(host: Host): Promise<void> {
  for (const one of [...host.get(paymentService).late.values()].filter(({ isTold }) => !isTold)) {
    one.isTold = true;
    await showReceipt(host, one.payment);
  }
}

async function sellAndTell(host: Host, option: PageOption, asked: PurchaseRequest): Promise<PurchaseFlowResult> {
  if (await tellOfLate(host, whatOf(option, asked))) return unsold('CANCELED');
  const finished = await finishOpenOrder(host, option, asked);
  if (finished) return finished;
  const request = await withMethod(host, option, asked);
  if (!request) return unsold('CANCELED');
  const sold = currentOption(option); // as they have read it where they chose
  const stopped = await checkBalance(host, sold, request);
  return tell(host, request, async () => {
    const result = stopped ?? (await payWithOverlay(host, request, (me) => pay(me, sold, request))) ?? unsold('CANCELED');
    const { currencyId = 'MONEY', cost = 0 } = result.payment?.extra ?? {};
    if (result.outcome === 'delivered' && currencyId !== 'MONEY') host.get(secondCurrencies).decreaseBalance(currencyId, cost);
    return result;
  });
}

const optionsInProcess = perSession(() => new Set<string>());

/** A second tap on the same price buys nothing. Left to wait for the screen, it would be charged as soon as the first is through. */
export async function purchase(host: Host, option: PageOption, request: PurchaseRequest): Promise<PurchaseFlowResult> {
  const [inProcess, key] = [host.get(optionsInProcess), `${option.paymentPageId}/${option.optionId}`];
  if (inProcess.has(key)) return unsold('CANCELED');
  inProcess.add(key);
  try {
    return await sellAndTell(host, option, request);
  } finally {
    inProcess.delete(key);
  }
}

export interface LegacyPrice {
  readonly cost: number;
  readonly currency: CurrencyId;
  /** False for no offer of gems when there are too few. */
  readonly refillTrigger?: RefillTrigger | false;
  readonly resumesAfterRefill?: boolean;
}

/** For features whose own request takes the price: makes sure that the player can pay, and shows the balance lower at once. */
export async function buyWithSecondCurrencyLegacy(
  host: Host,
  { cost, currency, refillTrigger = DEFAULT_OFFER_TRIGGER, resumesAfterRefill = false }: LegacyPrice,
): Promise<'SUCCESS' | Exclude<Funds, 'ENOUGH'>> {
  const funds = await ensureFunds(host, currency, cost, currency === 'GEMS' && refillTrigger !== false ? refillTrigger : undefined);
  if (funds !== 'ENOUGH' && !(funds === 'REFILLED' && resumesAfterRefill)) return funds;
  host.get(secondCurrencies).decreaseBalance(currency, cost);
  return 'SUCCESS';
}
