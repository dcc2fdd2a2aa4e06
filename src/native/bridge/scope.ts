/*
 * Sets up the global object that scripts find when they start. initCommon() installs the shared
 * values first, then the frame queue and the global listeners, each through install(). The queue
 * and the listeners live in closures, reachable only through the installed functions. A second
 * initCommon() in the same context would therefore put empty ones in their place and lose what was
 * registered.
 */
import { host } from '../api.ts';
import { URL, URLSearchParams } from './address.ts';
import { newEnvelope } from './envelope.ts';
import * as events from './events.ts';
import * as web from './fetch.ts';
import { missing } from './missing.ts';
import { XMLHttpRequest } from './request.ts';
import { AccountKeyValueStorage, Storage } from './storage.ts';
import { Worker } from './worker.ts';

/** Puts something on the global object, also where the script engine has something of that name. */
export function install(values: object): void {
  // Defining the property, unlike assigning it, also replaces a configurable one that is read-only
  // or has only a getter.
  for (const [name, value] of Object.entries(values))
    Object.defineProperty(globalThis, name, { value, writable: true, configurable: true, enumerable: true });
}

/** Where players would find the game on the web. */
const site = 'www.glimmerbay.example';
/**
 * Builds a new object on each call, so a change to one location doesn't show in another.
 */
export const newLocation = () => {
  const origin = `https://${site}`;
  return { protocol: 'https:', host: site, hostname: site, port: '', pathname: '/', hash: '', origin, href: `${origin}/` };
};

/** Classes that every script context has. */
export const classes = { ...events, ...web, URL, URLSearchParams, XMLHttpRequest, Worker, ImageData: function ImageData() {} };

const appVersion = '5.0 (Macintosh; Intel Mac OS X 10_15_6) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/90.0.4430.85 Safari/537.36';

/** What every script context begins with. `mouseTarget` hears of the mouse in place of the global object. */
export function initCommon(mouseTarget?: () => EventTarget): void {
  // The entries of `missing` come first, so that a real value of the same name below wins over
  // them.
  install({
    ...Object.fromEntries(missing),
    localStorage: new Storage(),
    __accountKeyValueStorage: new AccountKeyValueStorage(),
    devicePixelRatio: 1,
    __native: newEnvelope(),
    navigator: { permissions: null, platform: host.__platform, userAgent: host.__userAgent, appName: 'Netscape', appVersion },
    app_vars: {},
  });
  initFrames();
  initListeners(mouseTarget);
}

/**
 * Ids count up from 1, and -1 answers a request that is no function. Cancelling empties the entry
 * but leaves it in the queue, where the frame passes over it.
 */
function initFrames(): void {
  let last = 0;
  let queue: { readonly id: number; call?: FrameRequestCallback | undefined }[] = [];
  install({
    requestAnimationFrame(call: FrameRequestCallback) {
      if (typeof call !== 'function') return -1;
      queue.push({ id: ++last, call });
      return last;
    },
    cancelAnimationFrame(id: number) {
      const request = queue.find((request) => request.id === id);
      if (request) request.call = undefined;
    },
    __onFrame() {
      if (queue.length === 0) return;
      const now = Date.now();
      const requests = queue;
      // The queue is swapped before any call runs, so a callback that asks for another frame gets
      // the next one and can't keep this loop going. All calls of a frame share one time, in
      // milliseconds since 1970.
      queue = [];
      for (const { call } of requests)
        try {
          call?.(now);
        } catch (error) {
          host.__onError(error); // the others still get their frame
        }
    },
  });
}

/** On the phone the game's canvas alone has a mouse. */
const mouseEvents = new Set(['mousedown', 'mouseup', 'mousemove']);

function initListeners(mouseTarget?: () => EventTarget): void {
  const listeners = new events.EventDispatcher();
  // Asked anew at each call, so the target may come into being after this setup. Until it does, a
  // mouse listener is kept only in the global list.
  const mouseOf = (type: string) => (mouseEvents.has(type) ? mouseTarget?.() : undefined);
  install({
    addEventListener(type: string, listener: events.Listener & EventListener) {
      if (typeof listener !== 'function') return host.log(`The listener for "${type}" is no function and will hear nothing`, listener);
      listeners.addEventListener(type, listener);
      mouseOf(type)?.addEventListener(type, listener);
    },
    removeEventListener(type: string, listener: events.Listener & EventListener) {
      listeners.removeEventListener(type, listener);
      mouseOf(type)?.removeEventListener(type, listener);
    },
    dispatchEvent: (event: events.Event) => listeners.dispatchEvent(event),
    __onError(error?: unknown, address?: string, line?: number | null, column?: number | null, promise?: Promise<unknown>) {
      const [lineno, colno] = [line ?? 0, column ?? 0];
      const { message: own, stack } = (error ?? {}) as Partial<Error>;
      // An object's own message comes first. A thrown string such as 'boom' has none and is itself
      // the message; null and undefined get the placeholder.
      const message = own ?? (error === undefined || error === null ? '[empty error message]' : (error as string));
      const filename = address || '<anonymous>';
      // A promise marks an unhandled rejection, anything else an ordinary error. In both cases the
      // window's own handler is called before the listeners.
      if (promise) {
        host.log('Promise rejected with no handler:', stack ?? message);
        const event = Object.assign(new events.PromiseRejectionEvent(), { promise, reason: error });
        window.onunhandledrejection?.(event as never);
        listeners.dispatchEvent(event);
      } else {
        window.onerror?.(message, filename, lineno, colno, error as Error);
        listeners.dispatchEvent(new events.ErrorEvent('error', { message, filename, lineno, colno, error }));
      }
    },
  });
}
