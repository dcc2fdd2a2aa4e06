import { statusPointsFor } from '../../offers/loyalty/stand-in.ts';
import { list, nameIn, num, reader } from '../../runtime/record.ts';
import { currencies, paymentPageTypes, SkuId } from '../../runtime/server/kinds.ts';
import { amountOf, charge } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { shared } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { asPaid, deliver, type Order, ordersOn, pageTypeOf, productOf } from '../../stand-in/sales.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { skuOfCurrency } from '../balance/currencies.ts';
import { type Receipt, seal, signatureOf, unseal } from '../billing/receipts.stand-in.ts';
import { appTxnIdSafe, purchaseDataOf } from '../billing/store-records.ts';
import { InternalPaymentServer, PaymentProviderServer, PaymentServer, TransactionStatus, WindowsStoreServer } from './server.ts';

operators({
  on: ['PrasWebPayments'],
  config: { payments: { allow_cancel_transactions: true, continuous_recovery_enabled: true, continuous_recovery_interval: 30 } },
});

interface Transaction {
  readonly ticket: string;
  /** As it was when the player chose it. */
  order: Order;
  readonly source: number;
  status: 'CREATED' | 'CANCELED' | 'COMPLETED';
  /** In the loyalty programme, by the promotions of that moment. */
  statusPoints?: number;
  hasMadeGift?: boolean;
}
const transactionsOf = keeps('transactions', () => ({ count: 0, list: [] as Transaction[] }));
/** So many stay known by their tickets. */
const transactionsKept = 200;
/** The ticket that each of the stores' orders has paid, in 64 parts so that a purchase needn't rewrite them all. */
const paidOrders = Array.from({ length: 64 }, (_, part) => shared(`paidOrders${part}`, (): Record<string, string> => ({})));
const ordersLike = (orderId: string) => paidOrders[Number.parseInt(signatureOf(orderId).slice(-3), 36) % paidOrders.length || 0]!();

const find = (player: Player, ticket: string | undefined) => transactionsOf(player).list.find((one) => one.ticket === ticket);
/** Whether the player has paid money with this ticket and made no gift of it yet; now they have. */
export function makesGift(player: Player, ticket: string): boolean {
  const transaction = find(player, ticket);
  if (transaction?.status !== 'COMPLETED' || transaction.order.currency !== 'MONEY' || transaction.hasMadeGift) return false;
  return (transaction.hasMadeGift = true);
}
/** A ticket is the player's id and six digits. */
const isOf = (player: Player, ticket: string) => ticket.slice(0, -6) === String(player.id);

const saying = (status: string): TransactionStatus => reader(TransactionStatus)({ status });

function statusOf(player: Player, { ticket, order, source, status, statusPoints }: Transaction): TransactionStatus {
  const [pageId, [main]] = [paymentPageTypes[order.pageType], order.items];
  return reader(TransactionStatus)({
    status,
    transactionInfo: {
      transactionTicket: ticket,
      userId: player.id,
      transactionSourceTypeId: source,
      purchaseSpecificInfo: { paymentQuantity: main?.skuData.amount },
      paymentPageTypeId: pageId,
      paymentPageAttributeId: pageId,
      paymentPageId: pageId,
      paymentOptionId: order.optionId,
      cost: order.cost,
      srPoints: statusPoints,
      skuId: main?.skuId,
    },
    additionalInfo: { rewards: status === 'COMPLETED' ? order.items : [] },
  });
}

function complete(player: Player, transaction: Transaction): TransactionStatus {
  transaction.status = 'COMPLETED';
  transaction.order = asPaid(player, transaction.order);
  transaction.statusPoints = statusPointsFor(transaction.order);
  deliver(player, transaction.order);
  return statusOf(player, transaction);
}

/** Each order of a store is delivered once. One that is paid is delivered even if its ticket was cancelled meanwhile. */
function redeem(player: Player, receipt: Receipt | undefined, claimed: string | undefined): TransactionStatus {
  if (!receipt) return saying('INVALID_RECEIPT');
  const { orderId, productId } = receipt;
  const paid = ordersLike(orderId)[`#${orderId}`];
  if (paid !== undefined) {
    const first = claimed === undefined || claimed === paid ? find(player, paid) : undefined;
    return first ? statusOf(player, first) : saying('DUPLICATE');
  }
  const ticket = receipt.ticket || claimed;
  if (ticket && !isOf(player, ticket)) return saying('OTHER_USER');
  const isFor = ({ order }: Transaction) => productOf(order).mobileProductName === productId;
  const latest = (status: Transaction['status']) => transactionsOf(player).list.findLast((one) => one.status === status && isFor(one));
  const transaction = ticket ? find(player, ticket) : (latest('CREATED') ?? latest('CANCELED'));
  if (!transaction) return saying('OTHER_USER');
  if (!isFor(transaction)) return saying('INVALID_RECEIPT');
  ordersLike(orderId)[`#${orderId}`] = transaction.ticket;
  return complete(player, transaction);
}

function receiptIn({ signedData: data, signature, token, receiptData }: Record<string, unknown>): Receipt | undefined {
  if (data === undefined) return unseal(String(token ?? receiptData));
  const signedData = typeof data === 'string' ? data : JSON.stringify(data); // the server reads JSON in a form as a record
  if (signature !== signatureOf(signedData)) return undefined;
  const { orderId, productId, developerPayload } = purchaseDataOf(signedData);
  return { orderId, productId, ticket: appTxnIdSafe(signedData) ?? developerPayload };
}

const update = (player: Player, fields: Record<string, unknown> & { transactionTicket: string | undefined }) =>
  redeem(player, receiptIn(fields), fields.transactionTicket);

/** With the price in the currency that the player has chosen. */
function paidIn(order: Order, currencyId: unknown): Order | undefined {
  if (currencyId === undefined) return order;
  const currency = nameIn(currencies)(currencyId);
  const prices = list({ currencyId: nameIn(currencies), cost: num })(order['alternativeOptions']);
  const price = prices.find((one) => one.currencyId === currency);
  return price && { ...order, currency, cost: price.cost };
}

export const paymentStandIn = {
  ...standIn(PaymentServer, {
    create(player, { paymentPageId, paymentOptionId, transactionSourceTypeId, currencyId, gameId, offerId }) {
      const pageType = pageTypeOf(Number(paymentPageId)) ?? refuse(-1, `There is no page ${paymentPageId}.`);
      const offered = ordersOn(player, pageType).find(({ optionId }) => optionId === Number(paymentOptionId));
      const order = (offered && paidIn(offered, currencyId)) ?? refuse(-6, `Option ${paymentOptionId} is not on offer.`);
      const transactions = transactionsOf(player);
      const ticket = `${player.id}${String(++transactions.count).padStart(6, '0')}`;
      transactions.list.push({ ticket, order: { ...order, gameId, offerId }, source: Number(transactionSourceTypeId), status: 'CREATED' });
      const settled = transactions.list.findIndex(({ status }) => status !== 'CREATED');
      if (transactions.list.length > transactionsKept) transactions.list.splice(Math.max(0, settled), 1);
      return { transactionTicket: ticket };
    },
    update,
    status(player, { transactionTicket }) {
      const transaction = find(player, transactionTicket);
      return transaction ? statusOf(player, transaction) : saying('CANCELED');
    },
    cancel(player, { transactionTicket }) {
      const transaction = find(player, transactionTicket);
      if (transaction?.status === 'CREATED') transaction.status = 'CANCELED';
      return { status: transaction?.status ?? 'CANCELED' };
    },
  }),
  ...standIn(PaymentProviderServer, { update }),
  ...standIn(InternalPaymentServer, {
    update(player, { transactionTicket }) {
      const transaction = find(player, transactionTicket) ?? refuse(-6, 'There is no such transaction.');
      if (transaction.status !== 'CREATED') return statusOf(player, transaction);
      const { currency, cost, pageType, optionId, couponIds = [] } = transaction.order;
      // No money has moved yet, so an offer that is gone, has become dearer, or has lost its coupon, is not sold once more.
      const now = ordersOn(player, pageType).find((order) => order.optionId === optionId);
      const hasCoupons = couponIds.every((id) => now?.couponIds?.includes(id));
      const isSame = (order: Order | undefined) => order?.currency === currency && order.cost === cost;
      if (!now || !hasCoupons || !(isSame(now) || isSame(paidIn(now, currencies[currency])))) return saying('DUPLICATE');
      if (currency === 'FREE') return complete(player, transaction);
      const skuId = skuOfCurrency(currency) ?? SkuId.UNKNOWN;
      if (skuId === SkuId.UNKNOWN) return saying('INVALID_RECEIPT');
      if (amountOf(player, skuId) < cost) return saying('NOT_ENOUGH_BALANCE');
      charge(player, skuId, cost);
      return complete(player, transaction);
    },
  }),
  ...standIn(WindowsStoreServer, {
    stubPurchase: ({ id, changes }, { mobileProductName = '' }) => ({
      receipt: seal({ orderId: `stub-${id}-${changes}`, productId: mobileProductName, ticket: '' }),
    }),
    clientToken: () => ({ accessToken: 'glimmerbay-may-ask' }),
    // The stand-in store's key is the list of its open receipts.
    update(player, { storeIdKey, productStoreId, transactionTicket }) {
      const receipt = storeIdKey
        .split(' ')
        .map(unseal)
        .find((one) => one?.productId === productStoreId);
      return receipt ? redeem(player, receipt, transactionTicket) : saying('IN_PROCESS');
    },
  }),
};
