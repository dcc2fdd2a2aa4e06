import { feature } from '../../framework/feature.ts';
import { INetwork } from '../../net/network.ts';
import { clock } from '../../runtime/clock.ts';
import { minutes } from '../../runtime/durations.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { every } from '../../runtime/signal.ts';
import { shared } from '../../runtime/turns.ts';
import { ExternalApi } from '../../shell/external-api.ts';
import { deviceStore, PrasSettings } from '../billing/stores.ts';
import { Payments, recoveredPayments } from './events.ts';
import { paymentService } from './payment-service.ts';
import { isPaid, type Payment } from './payment.ts';
import { announceDelivery, announceFailure } from './purchase-flow.ts';
import { successively } from './recovery.ts';
import { trackPayments } from './tracking.ts';
import { cancelTransaction, createTransaction, getTransactionStatusV3 } from './transactions.ts';
import { PaymentSettings } from './verifier.ts';

const log = logger('PaymentRecovery', Category.FEATURE | Category.PAYMENTS);

/** A sheet that was left without an answer long ago can wait for the next start. */
const isUrgent = (payment: Payment) =>
  isPaid(payment) || payment.verifyStatus === 'NEED_RETRY' || clock.now() - payment.createdAt < minutes(10);

/** Tells of what was delivered late, and asks again and again while something is unsettled. */
function recoverPayments(host: Host): void {
  const [service, settings] = [host.get(paymentService), host.get(PaymentSettings)];
  const recover = shared(host, () => service.recover(isUrgent));
  host.on(
    host.get(recoveredPayments).replayed,
    successively(host, (payment) => announceDelivery(host.get(Session), payment)),
  );
  host.on(Payments.purchaseRecoverFailed, (payment) => {
    if (payment.extra.currencyId !== 'MONEY') return announceFailure(host.get(Session), payment);
  });
  const [network, goOn] = [host.get(INetwork), () => service.storage.all.some(isUrgent) && recover()];
  host.on(network.changed, () => network.isThere && goOn()); // it may have broken off during a payment
  if (settings['payments:continuous_recovery_enabled'])
    host.on(every(Math.max(1, settings['payments:continuous_recovery_interval']) * 1000), goOn);
}

/** What was paid on another device is known to the stores alone, so that one that is out of reach is asked until it answers. */
async function recoverAtStart(host: Host): Promise<void> {
  log.info('Execute initial payments recovery.');
  const missed = await host.get(paymentService).recover();
  if (missed) throw missed;
}

function cancelOnRequest(host: Host): void {
  if (!host.get(PaymentSettings)['payments:allow_cancel_transactions']) return;
  const isCharged = (ticket: string) =>
    host.get(paymentService).storage.all.some((one) => one.extra.transactionId === ticket && isPaid(one));
  host.on(Payments.canceledByUser, (ticket) => ticket && !isCharged(ticket) && cancelTransaction(host, ticket));
}

/** The payment pages of our own site and of the Pras store make their transactions through the game. */
function serveThePage(host: Host): void {
  const [page, { purchaseType }] = [host.scope.find(ExternalApi), host.get(deviceStore)];
  if (!page || (purchaseType !== 'WEB' && purchaseType !== 'PRAS')) return;
  if (purchaseType === 'WEB' && globalThis.app_vars) Object.assign(app_vars, { stage_name: host.get(PrasSettings)['pras:stage_name'] });
  page.paymentServiceApi = {
    createTransaction: createTransaction.bind(undefined, host),
    getTransactionStatusV3: getTransactionStatusV3.bind(undefined, host),
    cancelTransaction: cancelTransaction.bind(undefined, host),
  };
  host.own(() => void (page.paymentServiceApi = undefined));
}

export default feature({ always: [trackPayments, cancelOnRequest, serveThePage, recoverPayments, recoverAtStart] });
