/** The requests of the payment server, with their fields as it expects them. */

import { hasFlag } from '../../framework/feature.ts';
import type { Host } from '../../runtime/host.ts';
import { safe } from '../../runtime/server.ts';
import { type TransactionSourceType, transactionSources } from '../../runtime/server/kinds.ts';
import { answered } from '../billing/patience.ts';
import type { Purchase, PurchaseType } from '../billing/purchase.ts';
import { IStorefront, paymentMethods } from '../billing/stores.ts';
import type { PageOption } from '../pages/page.ts';
import {
  apiVersions,
  CHOSEN_PAYMENT_METHOD_ID,
  createRefusals,
  PaymentProviderServer,
  PaymentServer,
  type TransactionStatus,
  WindowsStoreServer,
} from './server.ts';

export interface CreateTransactionResult {
  /** The server's ticket; empty when it has given none. */
  readonly transactionId: string;
  readonly errorCode?: number;
}

export async function createTransaction(
  host: Host,
  option: Pick<PageOption, 'paymentPageId' | 'optionId' | 'pageAttributeId'>,
  source: TransactionSourceType,
  additionalPairs: Readonly<Record<string, string>> = {},
  withChosenPaymentMethod = false,
): Promise<CreateTransactionResult> {
  const answer = await host.ask(safe(PaymentServer.create, createRefusals.accepted), {
    apiVersion: apiVersions.V_3,
    paymentPageId: String(option.paymentPageId),
    paymentOptionId: String(option.optionId),
    pageAttributeId: String(option.pageAttributeId),
    transactionSourceTypeId: String(transactionSources[source]),
    ...(withChosenPaymentMethod && { chosenPaymentMethodId: CHOSEN_PAYMENT_METHOD_ID }),
    ...additionalPairs,
  });
  return answer.isSuccess ? { transactionId: answer.data.transactionTicket } : { transactionId: '', errorCode: answer.errorCode };
}

const isUpdatedByProvider = (host: Host) => hasFlag(host, 'PaymentsUpdateTransactionByProvider');

/** Where the proof of such a store goes. */
export function updatePathFor(host: Host, purchaseType: PurchaseType): string {
  if (purchaseType === 'UNIVERSAL_WINDOWS_PLATFORM') return WindowsStoreServer.update.path;
  return (isUpdatedByProvider(host) ? PaymentProviderServer : PaymentServer).update.path;
}

/** Hands the store's proof to the server, which delivers if it holds. */
export function updateTransactionV3(
  host: Host,
  ticket: string,
  { purchaseType, values }: Purchase,
  isRecovery: boolean,
): Promise<TransactionStatus> {
  const paymentMethodId = String(paymentMethods[purchaseType]);
  const fields = {
    apiVersion: host.get(IStorefront).market === 'amazon' ? apiVersions.V_2_1 : apiVersions.V_3,
    recovery: String(isRecovery),
    paymentMethodId,
    paymentTypeId: '1',
    transactionTicket: ticket.trim() ? ticket : undefined,
    ...values,
  };
  return isUpdatedByProvider(host)
    ? host.ask(PaymentProviderServer.update, { providerId: paymentMethodId, ...fields })
    : host.ask(PaymentServer.update, fields);
}

/** The desktop's store shows its purchases to our server, which needs a key for that. */
export async function updateUWPTransaction(host: Host, ticket: string, { productName, skuType }: Purchase): Promise<TransactionStatus> {
  const { accessToken } = await host.ask(WindowsStoreServer.clientToken);
  const storeIdKey = await answered(host, host.get(IStorefront).plugins.windowsStore!.getStoreIdKey(accessToken));
  return host.ask(WindowsStoreServer.update, {
    storeIdKey,
    productStoreId: productName,
    transactionTicket: ticket || undefined,
    purchaseApiStoreIdKey: skuType === 'Subscription' ? storeIdKey : undefined,
  });
}

export const makeUWPStubPurchase = (host: Host, mobileProductName?: string) =>
  host.ask(WindowsStoreServer.stubPurchase, { mobileProductName });

export const getTransactionStatusV3 = (host: Host, transactionTicket: string): Promise<TransactionStatus> =>
  host.ask(PaymentServer.status, { apiVersion: apiVersions.V_3, transactionTicket });

export const cancelTransaction = (host: Host, transactionTicket: string): Promise<unknown> =>
  host.ask(PaymentServer.cancel, { apiVersion: apiVersions.V_3, transactionTicket, clientCancelReasonId: '1' });
