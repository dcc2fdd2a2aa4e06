/**
 * The native part of the phone app, in a worker: a worker has no document, and what else it has of a browser is hidden
 * from the game's scripts. These modules take what they need of it before that.
 */
import { inflateSync, unzlibSync } from 'fflate';
import { engineGlobals, type HostApi, host } from '../../src/host/api.ts';
import { link as connect } from './calls.ts';
import { facts } from './facts.ts';
import { drawingOn } from './drawing.ts';
import { cache } from './files.ts';
import { http } from './network.ts';
import type { Page } from './phone.ts';
import { run } from './scripts.ts';
import { soundsOf } from './sounds.ts';
import { type Kept, storageFrom } from './storage.ts';

export interface Start {
  /** Of the page's address: says what to run. */
  readonly query: string;
  /** The link that has opened the app. */
  readonly link: string;
  readonly kept: Kept;
  readonly device: Pick<HostApi, '__platform' | '__userAgent'>;
}

const { EventTarget, requestAnimationFrame } = globalThis;
const calls: Record<string, (...args: any[]) => void> = { start };
/** The page may call whatever the host can call in the scripts. */
const page = connect<Page>(globalThis as never, (name) => calls[name] ?? Reflect.get(globalThis, name));

addEventListener('error', ({ error, filename, lineno, colno }) => host.__onError(error, filename, lineno, colno));
addEventListener('unhandledrejection', ({ reason, promise }) => host.__onError(reason, '', 0, 0, promise));

async function start(canvas: OffscreenCanvas, { query, link, kept, device }: Start): Promise<void> {
  const { functions: sound, soundEnded } = soundsOf((...call) => page.sound(...call));
  Object.assign(calls, { soundEnded, backPressed: () => backPressed?.() });
  let backPressed: (() => void) | undefined;
  const own = {
    ...drawingOn(canvas),
    ...storageFrom(kept, page.keep),
    ...cache,
    ...http,
    ...sound,
    ...facts,
    ...device,
    log: (...line) => console.debug(...line),
    __isDebugBuild: () => true,
    __setBackButtonCallback: (pressed) => (backPressed = pressed),
    __showInput: page.showInput,
    __hideInput: page.hideInput,
    __openWebView: page.openWebView,
    __closeWebView: page.closeWebView,
    __setWebViewVisibility: page.setWebViewVisibility,
    __showExitApplicationDialog: page.showExit,
    __reload: page.reload,
    __unzip: (data, isRaw) => (isRaw ? inflateSync(data) : unzlibSync(data)),
  } satisfies Partial<HostApi>;
  hideBrowser();
  Object.assign(globalThis, own);

  try {
    await import('../../src/host/bridge/main.ts');
    host.initExtCrashHandler();
    host.initCaptcha();
    host.__onIntent({ dataString: link });
    const frame = () => {
      requestAnimationFrame(frame);
      host.__onFrame();
    };
    requestAnimationFrame(frame);
    await run(query);
    host.__documentDispatchEvent('deviceready');
  } catch (error) {
    page.fail(String(error));
    throw error;
  }
}

// prettier-ignore
const language = [
  'Object', 'Function', 'Array', 'Number', 'parseFloat', 'parseInt', 'Infinity', 'NaN', 'undefined', 'Boolean', 'String', 'Symbol', 'Date',
  'Promise', 'RegExp', 'Error', 'AggregateError', 'EvalError', 'RangeError', 'ReferenceError', 'SyntaxError', 'TypeError', 'URIError',
  'globalThis', 'JSON', 'Math', 'Intl', 'ArrayBuffer', 'Uint8Array', 'Int8Array', 'Uint16Array', 'Int16Array', 'Uint32Array', 'Int32Array',
  'Float32Array', 'Float64Array', 'Uint8ClampedArray', 'BigUint64Array', 'BigInt64Array', 'DataView', 'Map', 'BigInt', 'Set', 'WeakMap',
  'WeakSet', 'Proxy', 'Reflect', 'FinalizationRegistry', 'WeakRef', 'decodeURI', 'decodeURIComponent', 'encodeURI', 'encodeURIComponent',
  'escape', 'unescape', 'eval', 'isFinite', 'isNaN',
];

function hideBrowser(): void {
  const stays = new Set<string>([...language, ...engineGlobals]);
  // Requests and sockets are event targets too, and need that part of the chain.
  for (let scope: object = globalThis; scope !== EventTarget.prototype; scope = Object.getPrototypeOf(scope))
    for (const name of Object.getOwnPropertyNames(scope)) if (!stays.has(name)) Reflect.deleteProperty(scope, name);
}
