import { EventContexts } from '../../runtime/analytics/contexts.ts';
import type { Fields } from '../../runtime/analytics/events.ts';
import type { Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';
import { ExternalApi } from '../../shell/external-api.ts';
import { BUSINESS_MONITORING, userActions } from '../pages/analytics.ts';
import { Payments } from './events.ts';
import type { Payment } from './payment.ts';

export function logInFunnel(host: Host, name: string, fields: Fields): void {
  const funnel = host.scope.find(EventContexts)?.funnel('transaction');
  logEvent(host, name, { category: BUSINESS_MONITORING, ...fields, ...funnel }, { isUrgent: true });
}

export const logProviderDialog = (host: Host, action: keyof typeof userActions): void =>
  logInFunnel(host, 'PROVIDER_BUY_DIALOG_USER_ACTION', { user_action: userActions[action] });

const recordOf = ({ productName, extra }: Payment) => ({
  paymentPageType: extra.pageType,
  mobileProductName: productName,
  transactionId: extra.transactionId,
  cost: extra.cost,
});

function trackSuccessfulPayment(host: Host, payment: Payment): void {
  const { transactionId, pageType, currencyId, quantity } = payment.extra;
  const cost = String(Number(payment.extra.cost.toFixed(2)));
  const fields = { page_type: pageType, product_name: payment.productName, transaction_id: transactionId, cost };
  logEvent(host, 'PAYMENT_SUCCESS', fields);
  logProviderDialog(host, 'completed');
  host.publish(Payments.revenue, recordOf(payment));
  const page = host.scope.find(ExternalApi);
  page?.sendPurchaseEventToGtm(transactionId, cost);
  page?.sendPaymentFinishEventToGtm(transactionId, cost, currencyId, 'success');
  page?.sendDepositEventToGtm(transactionId, cost, currencyId, quantity, payment.productName);
}

/** As listeners, so that a tracker that fails can't turn a paid purchase into a failed one. */
export function trackPayments(host: Host): void {
  const isMoney = ({ extra }: Payment) => extra.currencyId === 'MONEY';
  for (const delivered of [Payments.purchased, Payments.purchaseRecovered])
    host.on(delivered, (payment) => isMoney(payment) && trackSuccessfulPayment(host, payment));
  for (const failed of [Payments.purchaseFailed, Payments.purchaseRecoverFailed])
    host.on(
      failed,
      (payment) => isMoney(payment) && host.publish(Payments.failureRecorded, { ...recordOf(payment), paymentError: payment.error }),
    );
}
