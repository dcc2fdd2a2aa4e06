import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, int, or } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import { pageType } from '../pages/server.ts';
import type { PurchaseObserver } from './observer.ts';
import type { Payment, VerifyStatus } from './payment.ts';
import { InternalPaymentServer, type TransactionStatus } from './server.ts';
import { getTransactionStatusV3, updateTransactionV3, updateUWPTransaction } from './transactions.ts';

const log = logger('TransactionStatusModelBuilder', Category.PAYMENTS);

export const PaymentSettings = config({
  'payments:allow_cancel_transactions': flag,
  'payments:status_attempts': or(int, 5),
  'payments:status_interval_ms': or(int, 2000),
  'payments:continuous_recovery_enabled': flag,
  /** Seconds. */
  'payments:continuous_recovery_interval': or(int, 60),
});

/** Only a plain no of the server ends a paid purchase. Whatever else it says is asked again later. */
const verdicts = new Map<string, VerifyStatus>([
  ['COMPLETED', 'VERIFIED'],
  ['INVALID_RECEIPT', 'UNRECOVERABLE'],
  ['DUPLICATE', 'UNRECOVERABLE'],
  ['NOT_ENOUGH_BALANCE', 'UNRECOVERABLE'],
  ['CREATED', 'NOT_VERIFIED'],
  ['CANCELED', 'NOT_VERIFIED'],
  ['OTHER_USER', 'NOT_VERIFIED'],
]);

function take(payment: Payment, answer: TransactionStatus): void {
  const { status, message, transactionInfo: info, additionalInfo } = answer;
  log.info(
    `Building V3 with status ${status}, message ${message}, transactionInfo ${JSON.stringify(info)} and additionalInfo ${JSON.stringify(additionalInfo)}`,
  );
  const { extra } = payment;
  extra.transactionStatusResponse = answer;
  payment.verifyStatus = verdicts.get(status) ?? 'NEED_RETRY';
  if (payment.verifyStatus === 'UNRECOVERABLE')
    Object.assign(payment, { error: status === 'NOT_ENOUGH_BALANCE' ? status : 'REFUSED', errorDescription: message || status });
  if (payment.verifyStatus !== 'VERIFIED') return;
  // A purchase that only the store has remembered learns here what it was.
  extra.transactionId = info.transactionTicket || extra.transactionId;
  extra.cost ||= info.cost;
  if (extra.pageType === 'UNKNOWN') extra.pageType = pageType(info.paymentPageTypeId);
}

/** Asks the server about payments, and writes its verdict into them. Each question ends with the host that is given. */
export class PaymentVerifier {
  constructor(
    private readonly session: Host,
    private readonly observer: PurchaseObserver,
  ) {}

  /** Has the server take the store's proof, or the price from a balance, and waits a while for one that is still at work. */
  async verify(me: Host, payment: Payment, isRecovery: boolean): Promise<void> {
    const answer = await this.#update(me, payment, isRecovery).catch((error: unknown) => {
      this.observer.onVerifyStep('VERIFY_TRANSACTION_FAILED', payment, isRecovery, { error });
      throw error;
    });
    take(payment, answer);
    this.observer.onVerifyStep('VERIFY_TRANSACTION_RESPONSE', payment, isRecovery, { answer });
    const settings = this.session.get(PaymentSettings);
    for (
      let left = settings['payments:status_attempts'];
      left > 0 && payment.extra.transactionStatusResponse?.status === 'IN_PROCESS';
      left--
    ) {
      await me.delay(settings['payments:status_interval_ms']);
      await this.askStatus(me, payment, isRecovery);
    }
  }

  /** Changes nothing on the server. */
  async askStatus(me: Host, payment: Payment, isRecovery: boolean): Promise<void> {
    const ticket = payment.extra.transactionId || (payment.extra.transactionStatusResponse?.transactionInfo.transactionTicket ?? '');
    const answer = await getTransactionStatusV3(me, ticket).catch((error: unknown) => {
      this.observer.onVerifyStep('GET_TRAN_STATUS_FAILED', payment, isRecovery, { error });
      throw error;
    });
    take(payment, answer);
    this.observer.onVerifyStep(
      answer.status === 'IN_PROCESS' ? 'GET_TRAN_STATUS_WAITING' : 'GET_TRAN_STATUS_RESPONSE',
      payment,
      isRecovery,
      { answer },
    );
  }

  #update(me: Host, { purchase, extra: { transactionId } }: Payment, isRecovery: boolean): Promise<TransactionStatus> {
    if (!purchase) return me.ask(InternalPaymentServer.update, { transactionTicket: transactionId });
    if (purchase.purchaseType === 'UNIVERSAL_WINDOWS_PLATFORM') return updateUWPTransaction(me, transactionId, purchase);
    return updateTransactionV3(me, transactionId, purchase, isRecovery);
  }
}
