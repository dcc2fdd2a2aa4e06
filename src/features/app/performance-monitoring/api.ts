import { request, topic } from '../../../runtime/bus.ts';

interface Transaction {
  readonly transactionName: string;
}
interface Span extends Transaction {
  readonly spanName: string;
}
interface Tagged {
  readonly tags?: Readonly<Record<string, string>>;
}

/** How long players wait for something, and for each part of it: `host.ask(PerformanceMonitoring.startTransactionAndSpan, { … })`. */
export const PerformanceMonitoring = topic('GB.PerformanceMonitoring', {
  startTransaction: request<Transaction & Tagged>('StartTransaction'),
  startSpan: request<Span & Tagged>('StartSpan'),
  startTransactionAndSpan: request<Span>('StartTransactionAndSpan'),
  stopSpan: request<Span>('StopSpan'),
  stopAllTransactionSpansAndStartNewSpan: request<Span>('StopAllTransactionSpansAndStartNewSpan'),
  stopTransaction: request<Transaction>('StopTransaction'),
  stopTransactionAndAllSpans: request<Transaction>('StopTransactionAndAllSpans'),
});
