/**
 * How the start has gone, and how long it took. The scripts of an app are of different versions and share nothing but the
 * window, so the first one that runs puts these objects there, and all others use the same.
 */

import { Category, logger } from '../runtime/log.ts';
import { Signal } from '../runtime/signal.ts';
import { TimingMeasurement } from './timing-measurement.ts';

const log = logger('SentryMonitoring', Category.MONITORING);

type Tags = Readonly<Record<string, string>>;

/** It is told when it is over. */
function startSpan(kind: 'Span' | 'Transaction', name: string, tags: Tags = {}): TimingMeasurement {
  const began = performance.now();
  const more = Object.entries(tags).map(([tag, value]) => ` ${tag}=${value}`);
  const stopped = new Signal<TimingMeasurement>();
  stopped.add(({ duration }) => {
    log.info(`[${kind}][Stop] "${name}" after ${duration} ms${more.join('')}`);
    performance.measure?.(name, { start: began }); // a browser's tools show it; not every phone knows it
  });
  const span = new TimingMeasurement(name, stopped);
  span.start();
  return span;
}

/** Something that the player waits for, and its parts that are under way. */
class TransactionContainer {
  readonly #spans = new Map<string, TimingMeasurement>();
  readonly #whole: TimingMeasurement;

  constructor(name: string, tags?: Tags) {
    this.#whole = startSpan('Transaction', name, tags);
  }
  startSpan(name: string, tags?: Tags): void {
    this.#spans.set(name, startSpan('Span', name, tags));
  }
  stopSpan(name: string): void {
    this.#spans.get(name)?.stop();
    this.#spans.delete(name);
  }
  stopAllSpans(): void {
    for (const name of this.#spans.keys()) this.stopSpan(name);
  }
  stopTransaction(): void {
    this.#whole.stop();
  }
}

/** The transactions that are open, by name. What is said about any other counts for nothing. */
class TransactionsHub {
  readonly #open = new Map<string, TransactionContainer>();

  startTransaction(transaction: string, tags?: Tags): void {
    if (!this.#open.has(transaction)) this.#open.set(transaction, new TransactionContainer(transaction, tags));
  }
  startSpan(transaction: string, span: string, tags?: Tags): void {
    this.#open.get(transaction)?.startSpan(span, tags);
  }
  startTransactionAndSpan(transaction: string, span: string): void {
    this.startTransaction(transaction);
    this.startSpan(transaction, span);
  }
  stopSpan(transaction: string, span: string): void {
    this.#open.get(transaction)?.stopSpan(span);
  }
  stopAllTransactionSpansAndStartNewSpan(transaction: string, span: string): void {
    this.#open.get(transaction)?.stopAllSpans();
    this.#open.get(transaction)?.startSpan(span);
  }
  stopTransaction(transaction: string): void {
    this.#open.get(transaction)?.stopTransaction();
    this.#open.delete(transaction);
  }
  stopTransactionAndAllSpans(transaction: string): void {
    this.#open.get(transaction)?.stopAllSpans();
    this.stopTransaction(transaction);
  }
}

/** Writes down what has gone wrong, for whom and when. The log brings it to those who can mend it. */
class ErrorTracker {
  readonly #log = logger('ErrorTracker', Category.MONITORING);
  #user = 'unknown';
  #since = Date.now();

  captureException = (error: unknown): void => this.#log.error(this.#about(String(error)), error);
  captureMessage = (text: string, tags: Readonly<Record<string, string>> = {}): void =>
    this.#log.warn(this.#about([text, ...Object.entries(tags).map(([name, value]) => `[${name}: ${value}]`)].join(' ')));
  sendMessage = this.captureMessage;
  setUser = (id: string): void => void (this.#user = id);
  resetSessionStartTime = (): void => void (this.#since = Date.now());

  #about(text: string): string {
    return `${text} (player ${this.#user}, ${Math.round((Date.now() - this.#since) / 1000)} s into the session)`;
  }
}

const hub = (globalThis.sentryTransactionsHub ??= new TransactionsHub());
export const errorTracker = (globalThis.SentryProxy ??= new ErrorTracker());
/** From the icon to the lobby; the game ends it there. */
export const startToLobby = (globalThis.preloaderMonitoringService ??= {
  startPreloaderSpan: () => hub.startTransactionAndSpan('StartToLobby', 'Preloader2'),
  startClientLoadingSpan: () => hub.stopAllTransactionSpansAndStartNewSpan('StartToLobby', 'ClientLoading'),
});

/** A phase of the preloader, beside the span that it is in. */
export async function during<R>(phase: 'NativeGlue' | 'DynamicClientLoader', work: () => R | Promise<R>): Promise<R> {
  hub.startSpan('StartToLobby', phase);
  try {
    return await work();
  } finally {
    hub.stopSpan('StartToLobby', phase);
  }
}

declare global {
  var sentryTransactionsHub: TransactionsHub | undefined;
  var SentryProxy: ErrorTracker | undefined;
  var preloaderMonitoringService: { startPreloaderSpan(): void; startClientLoadingSpan(): void } | undefined;
}
