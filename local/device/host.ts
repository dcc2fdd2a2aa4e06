/**
 * The native part of the phone app, in a worker: a worker has no document, and what else it has of a browser is hidden
 * from the game's scripts. These modules take what they need of it before that.
 */
import { engineGlobals, type HostApi, host } from '../../src/host/api.ts';
import { link } from './calls.ts';
import { drawingOn } from './drawing.ts';
import { cache } from './files.ts';
import { http } from './network.ts';
import type { Page } from './phone.ts';
import { scripts } from './scripts.ts';
import { soundsOf } from './sounds.ts';
import { type Kept, storageFrom } from './storage.ts';

export interface Start {
  /** Which script runs after the bridge, and what it is asked. */
  readonly script: string;
  readonly query: string;
  readonly kept: Kept;
  readonly facts: Pick<HostApi, '__platform' | '__userAgent'> & { readonly isDebugBuild: boolean };
}

const { requestAnimationFrame } = globalThis;
const own: Record<string, (...args: any[]) => void> = { start };
/** The page may call whatever the host can call in the scripts. */
const page = link<Page>(globalThis as never, (name) => own[name] ?? Reflect.get(globalThis, name));

async function start(canvas: OffscreenCanvas, { script, kept, facts }: Start): Promise<void> {
  const { functions: sound, soundEnded } = soundsOf((...call) => page.sound(...call));
  Object.assign(own, { soundEnded, backPressed: () => backPressed?.() });
  let backPressed: (() => void) | undefined;
  const device = {
    ...drawingOn(canvas),
    ...storageFrom(kept, page.keep),
    ...cache,
    ...http,
    ...sound,
    ...facts,
    log: (...line) => console.debug(...line),
    __isDebugBuild: () => facts.isDebugBuild,
    __setBackButtonCallback: (pressed) => (backPressed = pressed),
    __showInput: page.showInput,
    __hideInput: page.hideInput,
    __openWebView: page.openWebView,
    __closeWebView: page.closeWebView,
    __setWebViewVisibility: page.setWebViewVisibility,
    __reload: page.reload,
  } satisfies Partial<HostApi>;
  hideBrowser();
  Object.assign(globalThis, device);

  try {
    await import('../../src/host/bridge/main.ts');
    host.initExtCrashHandler();
    host.initCaptcha();
    const frame = () => {
      requestAnimationFrame(frame);
      host.__onFrame();
    };
    requestAnimationFrame(frame);
    host.__documentDispatchEvent('deviceready');
    await scripts[script]!();
  } catch (error) {
    page.failed(String(error));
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
  for (let scope: object = globalThis; scope !== Object.prototype; scope = Object.getPrototypeOf(scope))
    for (const name of Object.getOwnPropertyNames(scope)) if (!stays.has(name)) Reflect.deleteProperty(scope, name);
}
