import { type BusRequest, isServed, request, topic } from '../../runtime/bus.ts';
import { type Args, type Host, Session } from '../../runtime/host.ts';

interface Transaction {
  readonly transactionName: string;
}
interface Span extends Transaction {
  readonly spanName: string;
}
interface Tagged {
  readonly tags?: Readonly<Record<string, string>>;
}

/** How long players wait for something, and for each part of it. */
export const PerformanceMonitoring = topic('GB.PerformanceMonitoring', {
  startTransaction: request<Transaction & Tagged>('StartTransaction'),
  startSpan: request<Span & Tagged>('StartSpan'),
  startTransactionAndSpan: request<Span>('StartTransactionAndSpan'),
  stopSpan: request<Span>('StopSpan'),
  stopAllTransactionSpansAndStartNewSpan: request<Span>('StopAllTransactionSpansAndStartNewSpan'),
  stopTransaction: request<Transaction>('StopTransaction'),
  stopTransactionAndAllSpans: request<Transaction>('StopTransactionAndAllSpans'),
});

/**
 * `measure(host, PerformanceMonitoring.startTransaction, { transactionName: 'OpenStore' })` says that the player begins to
 * wait. Nobody else waits for that, and it also arrives when the screen closes meanwhile.
 */
export function measure<A>(host: Host, request: BusRequest<A, void>, ...args: Args<A>): void {
  if (isServed(host, request)) host.get(Session).start((session) => session.ask(request, ...args));
}
