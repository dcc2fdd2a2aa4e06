/** What some script engines have beside the language, and others don't. Where there is one, the engine's own serves. */

import { Event, EventTarget, type Listener } from './events.ts';

const failure = (name: string, message: string) => Object.assign(new Error(message), { name });

class AbortSignal extends EventTarget {
  aborted = false;
  reason: unknown;
  onabort: Listener | null = null;

  static timeout(ms: number): AbortSignal {
    const late = new AbortController();
    setTimeout(() => late.abort(failure('TimeoutError', `It has taken more than ${ms} ms.`)), ms);
    return late.signal;
  }

  /** A listener that is bound to another signal goes with that one. */
  override addEventListener<E = Event>(type: string, listener: Listener<E>, { signal }: { readonly signal?: AbortSignal } = {}): void {
    if (signal?.aborted) return;
    super.addEventListener(type, listener);
    signal?.addEventListener('abort', () => this.removeEventListener(type, listener));
  }
  throwIfAborted(): void {
    if (this.aborted) throw this.reason;
  }
}

class AbortController {
  readonly signal = new AbortSignal();

  abort(reason: unknown = failure('AbortError', 'It was aborted.')): void {
    const { signal } = this;
    if (signal.aborted) return;
    Object.assign(signal, { aborted: true, reason });
    const event = new Event('abort');
    signal.onabort?.(event);
    signal.dispatchEvent(event);
  }
}

class TextEncoder {
  encode(text = ''): Uint8Array<ArrayBuffer> {
    const escaped = encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\ufffd'));
    const bytes = escaped.replace(/%(..)/g, (_, digits: string) => String.fromCharCode(Number.parseInt(digits, 16)));
    return Uint8Array.from(bytes, (byte) => byte.charCodeAt(0));
  }
}

const queueMicrotask = (call: () => void): void => void Promise.resolve().then(call);

export const missing = Object.entries({ AbortController, AbortSignal, TextEncoder, queueMicrotask }).filter(
  ([name]) => !(name in globalThis),
);
