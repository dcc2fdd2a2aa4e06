import { hasFlag } from '../../framework/feature.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { logEvent, Refused } from '../../runtime/server.ts';
import { digest, type Purchase, purchaseText, type PurchaseType } from '../billing/purchase.ts';
import { IStorefront, paymentMethods } from '../billing/stores.ts';
import { describeError, type Payment } from './payment.ts';
import { PaymentServer, type TransactionStatus } from './server.ts';
import { updatePathFor } from './transactions.ts';

const log = logger('PurchaseObserver', Category.PAYMENTS);

const cancellationMessages: Partial<Record<PurchaseType, string>> = {
  AMAZON: 'The purchase is cancelled in Amazon.',
  PRAS: 'The purchase is cancelled in Pras.',
};
const windowsStatusNames: Partial<Record<Purchase['status'], string>> = { PURCHASED: 'Purchased', USER_CANCELED: 'Canceled' };
const silentOnUnrecoverable = new Set<PurchaseType | undefined>(['WEB', 'UNIVERSAL_WINDOWS_PLATFORM']);

const areWebPaymentsEnabled = (host: Host): boolean => hasFlag(host, 'PrasWebPayments');

type VerifyStep =
  | 'VERIFY_TRANSACTION_RESPONSE'
  | 'VERIFY_TRANSACTION_FAILED'
  | 'GET_TRAN_STATUS_WAITING'
  | 'GET_TRAN_STATUS_RESPONSE'
  | 'GET_TRAN_STATUS_FAILED';

const internalSteps: Partial<Record<VerifyStep, string>> = {
  VERIFY_TRANSACTION_RESPONSE: 'onUpdateTransactionCompleted',
  GET_TRAN_STATUS_WAITING: 'onGetTransactionStatusInProcess',
  GET_TRAN_STATUS_RESPONSE: 'onGetTransactionStatusCompleted',
};

/** Tells analytics how payments go. Whatever fails here leaves the payment as it is. */
export class PurchaseObserver {
  readonly #handedOver = new Set<string>();

  constructor(private readonly session: Host) {}

  onGetInvalidPurchaseFromStore(purchase: Purchase, place: string): void {
    log.warn(`Invalid purchase at ${place}: ${purchaseText(purchase)}`);
    this.#tell('INVALID_PURCHASE_FROM_STORE', { place, purchase: purchaseText(purchase) });
  }

  onPaymentInProcess(payment: Payment, isRecovery: boolean): void {
    this.#tell('PAYMENT_IN_PROCESS', fieldsOf(payment, isRecovery));
  }

  onPaymentResult(payment: Payment, isRecovery: boolean): void {
    const { purchase, verifyStatus, error, warning, errorDescription } = payment;
    const isCancelled = purchase?.status === 'USER_CANCELED';
    const message = isCancelled ? (cancellationMessages[purchase.purchaseType] ?? 'The purchase is cancelled.') : errorDescription;
    const fields = { ...fieldsOf(payment, isRecovery), message };
    this.#tell('PAYMENT_RESULT', { ...fields, purchase_status: purchase?.status ?? '', verify_status: verifyStatus, error, warning });
    if (purchase?.purchaseType === 'UNIVERSAL_WINDOWS_PLATFORM')
      this.#tell('PURCHASE_STATUS', {
        status: windowsStatusNames[purchase.status] ?? 'Failed',
        product_name: payment.productName,
        payment_id: payment.paymentId,
        transaction_id: payment.extra.transactionId,
      });
    if (verifyStatus === 'UNRECOVERABLE' && !silentOnUnrecoverable.has(purchase?.purchaseType)) this.#tell('PAYMENT_UNRECOVERABLE', fields);
  }

  onVerifyStep(
    step: VerifyStep,
    payment: Payment,
    isRecovery: boolean,
    { answer, error }: { answer?: TransactionStatus; error?: unknown },
  ): void {
    const { purchase, extra } = payment;
    if (extra.currencyId !== 'MONEY') return logger('InternalVerifyPurchaseObserver', Category.PAYMENTS).trace(internalSteps[step] ?? step);
    const { signedData, token, receiptData, signature } = purchase?.values ?? {};
    const isUpdate = purchase && step.startsWith('VERIFY');
    const asked = {
      transactionTicket: extra.transactionId,
      ...(isUpdate && { recovery: isRecovery, paymentMethodId: paymentMethods[purchase.purchaseType] }),
    };
    this.#tell(step, {
      ...fieldsOf(payment, isRecovery),
      game_id: extra.gameId,
      offer_id: extra.offerId,
      request_url: isUpdate ? updatePathFor(this.session, purchase.purchaseType) : PaymentServer.status.path,
      request_params: JSON.stringify(asked),
      response: answer ? JSON.stringify(answer) : '',
      response_status: answer?.status ?? '',
      message: answer?.message ?? describeError(error),
      server_status_code: error instanceof Refused ? error.code : 0,
      receipt: digest(signedData ?? token ?? receiptData),
      signature: digest(signature),
      order_id: digest(purchase?.storeId),
    });
    if (purchase?.purchaseType === 'WEB' && answer?.status === 'COMPLETED') this.#handToPage(payment);
  }

  /** Our site shows its own confirmation, once for each ticket. */
  #handToPage({ extra }: Payment): void {
    if (!areWebPaymentsEnabled(this.session) || this.#handedOver.has(extra.transactionId)) return;
    this.#handedOver.add(extra.transactionId);
    this.#safely(() => this.session.get(IStorefront).plugins.webPayments?.processPurchase(extra));
  }

  #tell(name: string, fields: Readonly<Record<string, string | number>>): void {
    this.#safely(() => logEvent(this.session, name, fields));
  }
  #safely(work: () => void): void {
    try {
      work();
    } catch (error) {
      this.session.report(error);
    }
  }
}

const fieldsOf = ({ productName, extra }: Payment, isRecovery: boolean) => ({
  product_type: extra.pageType,
  product_name: productName,
  transaction_id: extra.transactionId,
  flow: isRecovery ? 'recovery' : 'main',
});
