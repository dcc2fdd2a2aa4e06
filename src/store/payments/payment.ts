import { newId } from '../../runtime/base/bytes.ts';
import { clock } from '../../runtime/clock.ts';
import { flag, list, maybe, must, nameIn, num, type Of, oneOf, reader, text } from '../../runtime/record.ts';
import { currencies, paymentPageTypes } from '../../runtime/server/kinds.ts';
import { Purchase } from '../billing/purchase.ts';
import { Sku, skuOf } from '../rewards/sku.ts';
import { TransactionStatus } from './server.ts';

const PaymentExtra = {
  /** The server's ticket. */
  transactionId: text,
  /** What it is for: another tap on the same price goes on with this order. */
  what: text,
  pageType: nameIn(paymentPageTypes),
  currencyId: nameIn(currencies),
  cost: num,
  /** How much of the main item, and a text of JSON with `mainSkuIds`. */
  quantity: num,
  customData: text,
  /** What the player was shown, the main item first. */
  benefits: list(Sku),
  /** Of the game or the offer that sells it, for analytics. */
  gameId: text,
  offerId: text,
  /** What the server said last. */
  transactionStatusResponse: maybe(TransactionStatus),
};
export type PaymentExtra = Of<typeof PaymentExtra>;

/** One purchase from the tap until it is settled. It is saved on the device at every step that must survive a crash. */
export const Payment = {
  paymentId: must(text),
  productName: text,
  /** When the player last tapped for it. */
  createdAt: num,
  /** Nothing until the store has answered, and for prices that are not money. */
  purchase: maybe(Purchase),
  verifyStatus: oneOf('NOT_VERIFIED', 'VERIFIED', 'UNRECOVERABLE', 'NEED_RETRY'),
  error: oneOf(
    'NONE',
    'VERIFY_FAILED_WITH_EXCEPTION',
    'PRODUCT_IS_UNFULFILLED',
    /** It waits at the store for somebody's money or consent, for another offer of the same price. */
    'PRODUCT_IS_PENDING',
    'STORE_FAILED',
    'STORAGE_FAILED',
    'NOT_ENOUGH_BALANCE',
    'REFUSED',
  ),
  errorDescription: text,
  warning: oneOf('NONE', 'FULFILL_FAILED', 'FULFILL_FAILED_WITH_EXCEPTION', 'CHECK_IS_FULLFILLED_ERROR'),
  warningDescription: text,
  /** The game has been told of its end. */
  isReported: flag,
  extra: PaymentExtra,
};
export type Payment = Of<typeof Payment>;
export type VerifyStatus = Payment['verifyStatus'];

export const newPayment = (productName: string, extra: Partial<PaymentExtra>): Payment =>
  reader(Payment)({ paymentId: newId(), productName, createdAt: clock.now(), extra });

export const isDecided = ({ verifyStatus }: Payment): boolean => verifyStatus === 'VERIFIED' || verifyStatus === 'UNRECOVERABLE';
export const isPaid = ({ purchase }: Payment): boolean => purchase?.status === 'PURCHASED';

/** What the server says that it has given. From one that only says that it has, it is what was sold, of which another device knows the main item alone. */
export function rewardsOfPayment({ extra: { transactionStatusResponse: answer, benefits } }: Payment): readonly Sku[] {
  const told = answer?.additionalInfo.rewards ?? [];
  if (told.length > 0 || benefits.length > 0) return told.length > 0 ? told : benefits;
  const { skuId = 0, purchaseSpecificInfo } = answer?.transactionInfo ?? {};
  return skuId ? [skuOf(skuId, purchaseSpecificInfo?.paymentQuantity ?? 0)] : [];
}

export const describeError = (error: unknown): string =>
  error instanceof Error ? `${error.name}: ${JSON.stringify({ message: error.message })}` : `${typeof error}: ${JSON.stringify(error)}`;
