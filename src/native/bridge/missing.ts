/** What some script engines have beside the language, and others don't. Where there is one, the engine's own serves. */

import { host } from '../api.ts';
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
    const escaped = encodeURIComponent(text.replace(/[\ud800-\udfff]/gu, '\ufffd'));
    const bytes = escaped.replace(/%(..)/g, (_, digits: string) => String.fromCharCode(Number.parseInt(digits, 16)));
    return Uint8Array.from(bytes, (byte) => byte.charCodeAt(0));
  }
}

/** Reads UTF-8, the only encoding in which anybody writes to the game. */
class TextDecoder {
  decode(source: ArrayBuffer | ArrayBufferView = new ArrayBuffer()): string {
    const bytes = bytesOf(source);
    let text = '';
    for (let at = 0; at < bytes.length;) {
      const first = bytes[at++]!;
      const more = first < 0x80 ? 0 : first < 0xc2 ? -1 : first < 0xe0 ? 1 : first < 0xf0 ? 2 : first < 0xf5 ? 3 : -1;
      let code = more > 0 ? first & (0x3f >> more) : first;
      let left = more;
      for (; left > 0 && (bytes[at]! & 0xc0) === 0x80; left--) code = (code << 6) | (bytes[at++]! & 0x3f);
      const isValid = left === 0 && (more < 2 || code >= (more === 2 ? 0x800 : 0x1_0000)) && (code & ~0x7ff) !== 0xd800 && code < 0x11_0000;
      text += isValid ? String.fromCodePoint(code) : '\ufffd';
    }
    return text.replace(/^\ufeff/, '');
  }
}

const bytesOf = (source: ArrayBuffer | ArrayBufferView): Uint8Array<ArrayBuffer> =>
  ArrayBuffer.isView(source) ? new Uint8Array(source.buffer as ArrayBuffer, source.byteOffset, source.byteLength) : new Uint8Array(source);

class Blob {
  readonly size: number;
  readonly type: string;
  readonly #bytes: Uint8Array<ArrayBuffer>;

  constructor(parts: readonly (string | ArrayBuffer | ArrayBufferView | Blob)[] = [], { type = '' }: BlobPropertyBag = {}) {
    const all = parts.map((part) =>
      part instanceof Blob ? part.#bytes : typeof part === 'object' ? bytesOf(part) : new TextEncoder().encode(part),
    );
    this.size = all.reduce((size, { length }) => size + length, 0);
    this.type = type;
    this.#bytes = new Uint8Array(this.size);
    let end = 0;
    for (const bytes of all) {
      this.#bytes.set(bytes, end);
      end += bytes.length;
    }
  }
  async arrayBuffer(): Promise<ArrayBuffer> {
    return this.#bytes.slice().buffer;
  }
  async text(): Promise<string> {
    return new TextDecoder().decode(this.#bytes);
  }
}

class FormData {
  readonly #fields: [name: string, value: unknown][] = [];

  append(name: string, value: unknown, filename = 'blob'): void {
    const isFile = value instanceof globalThis.Blob;
    if (isFile && !('name' in value)) Object.assign(value, { name: filename }); // the request reads it there
    this.#fields.push([name, isFile ? value : String(value)]);
  }
  [Symbol.iterator](): Iterator<readonly [name: string, value: unknown]> {
    return this.#fields[Symbol.iterator]();
  }
}

const digits = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';

/** Base64 as text with one letter for each byte. */
function atob(text: string): string {
  let [bytes, rest, size] = ['', 0, 0];
  for (const digit of text.replace(/[\s=]/g, '')) {
    rest = ((rest << 6) | digits.indexOf(digit)) & 0xfff;
    size += 6;
    if (size < 8) continue;
    size -= 8;
    bytes += String.fromCharCode((rest >> size) & 0xff);
  }
  return bytes;
}

/** For ids. Where the engine has no chance of its own, nothing here is harder to guess. */
const crypto = {
  getRandomValues<T extends Uint8Array>(bytes: T): T {
    for (let place = 0; place < bytes.length; place++) bytes[place] = Math.random() * 256;
    return bytes;
  },
};

const writing =
  (level: string) =>
  (...what: unknown[]) =>
    host.__logRaw(level, 'console', what.map((part) => (part instanceof Error ? (part.stack ?? String(part)) : String(part))).join(' '));
const levels = { debug: 'DEBUG', log: 'DEBUG', info: 'INFO', warn: 'WARN', error: 'ERROR' };
const console = Object.fromEntries(Object.entries(levels).map(([name, level]) => [name, writing(level)]));

const queueMicrotask = (call: () => void): void => void Promise.resolve().then(call);

const own = { AbortController, AbortSignal, Blob, FormData, TextDecoder, TextEncoder, atob, console, crypto, queueMicrotask };
export const missing = Object.entries(own).filter(([name]) => !(name in globalThis));
