import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { CurrencyId } from '../../runtime/server/kinds.ts';
import { inTurn } from '../../runtime/turns.ts';
import { getPaymentPageById } from '../pages/service.ts';
import type { Payment } from './payment.ts';

const log = logger('PaymentRecovery', Category.FEATURE | Category.PAYMENTS);

async function getCurrencyId(host: Host, paymentPageId: number | undefined): Promise<CurrencyId> {
  if (paymentPageId) return (await getPaymentPageById(host, paymentPageId))?.firstOption.currencyId ?? 'UNKNOWN';
  log.warn(`Invalid paymentPageId: ${paymentPageId}, skipping page lookup`);
  return 'UNKNOWN';
}

/** A purchase that another device has begun comes without its currency. */
async function withCurrency(host: Host, payment: Payment): Promise<Payment> {
  const { extra } = payment;
  if (extra.currencyId !== 'UNKNOWN') return payment;
  const currencyId = await getCurrencyId(host, extra.transactionStatusResponse?.transactionInfo.paymentPageId).catch(
    () => 'UNKNOWN' as const,
  );
  return { ...payment, extra: { ...extra, currencyId } };
}

/** Tells of recovered purchases one by one, each ticket once. One that could not be told may come again. */
export function successively(host: Host, announce: (payment: Payment) => Promise<void>): (payment: Payment) => Promise<unknown> {
  const tickets = new Set<string>();
  return inTurn(host, async (me, payment: Payment) => {
    const ticket = payment.extra.transactionId || payment.paymentId;
    if (tickets.has(ticket)) return;
    await announce(await withCurrency(me, payment));
    tickets.add(ticket);
  });
}
