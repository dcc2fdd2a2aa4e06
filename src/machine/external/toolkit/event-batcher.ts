import { Signal } from '../../../runtime/signal.ts';
import type { EventRecord } from './event-record.ts';

export interface EventSender {
  sendEvents(events: readonly EventRecord[], callback: (ok: boolean) => void): void;
}

const flushDelay = 10_000; // ms
const queueLimit = 10;

/** Sends events together: ten at once, or what has come within ten seconds. */
export class EventBatcher {
  /** The events are gone. Whoever needs them listens. */
  readonly sendFailed = new Signal<readonly EventRecord[]>();
  #queue: EventRecord[] = [];
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly sender: EventSender) {}

  dispatch(event: EventRecord): void {
    this.#queue.push(event);
    if (this.#queue.length >= queueLimit) this.flush();
    else this.#timer ??= setTimeout(() => this.flush(), flushDelay);
  }

  flush(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    if (this.#queue.length === 0) return;
    const events = this.#queue;
    this.#queue = [];
    this.sender.sendEvents(events, (ok) => ok || this.sendFailed.emit(events));
  }

  dispose(): void {
    this.flush();
  }
}
