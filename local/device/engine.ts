import { decompressSync, inflateSync } from 'fflate';
import { engineGlobals, type HostApi } from '../../src/native/api.ts';
import { factsFor } from './facts.ts';
import { cacheWith, runScript } from './files.ts';
import { actAsStranger, http } from './network.ts';
import { type Kept, storageFrom } from './storage.ts';
import { growOld, runStrangely, strangeCache } from './stranger.ts';

const { EventTarget } = globalThis;

const writeTo =
  (console: Console): HostApi['__logRaw'] =>
  (level, _, message) =>
    (console[level.toLowerCase() as 'warn'] ?? console.error)(message);

/** What a script context must know to begin. */
export interface Device {
  readonly kept: Kept;
  readonly names: Pick<HostApi, '__platform' | '__userAgent'>;
  /** The app of a developer, which keeps a log and asks for servers. */
  readonly isDebug: boolean;
  /** The set of pictures that came with the app. */
  readonly assets: string;
  /** The app is somebody else's, from this store. */
  readonly strangeApp?: string | undefined;
}

/** Turns this worker into the script engine of a phone: no browser, but the app's functions, and `own` besides. Gives what runs a file there. */
export function becomeEngine(device: Device, keep: (key: string, value?: string) => void, own: object): typeof runScript {
  const { kept, names, isDebug, assets, strangeApp } = device;
  const { console } = globalThis;
  const log = isDebug ? console.debug : () => {};
  const functions: Partial<HostApi> = {
    ...storageFrom(kept, keep),
    ...cacheWith(assets),
    ...http,
    ...factsFor(log),
    ...names,
    log,
    ...(strangeApp && { ...strangeCache, __logRaw: writeTo(console) }),
    __isDebugBuild: () => isDebug,
    __unzip: (data, isRaw) => (isRaw ? inflateSync(data) : decompressSync(data)),
  };
  const stays = new Set<string>([...language, ...engineGlobals, ...(strangeApp ? [] : extras)]);
  // Requests and sockets are event targets too, and need that part of the chain.
  for (let scope: object = globalThis; scope !== EventTarget.prototype; scope = Object.getPrototypeOf(scope))
    for (const name of Object.getOwnPropertyNames(scope)) if (!stays.has(name)) Reflect.deleteProperty(scope, name);
  Object.assign(globalThis, functions, own);
  if (!strangeApp) return runScript;
  actAsStranger(strangeApp);
  growOld();
  return runStrangely;
}

/** Many engines have these, too. */
const extras = ['performance', 'console', 'crypto', 'TextDecoder', 'Blob', 'FormData', 'WebSocket'];

const language = [
  'Object',
  'Function',
  'Array',
  'Number',
  'parseFloat',
  'parseInt',
  'Infinity',
  'NaN',
  'undefined',
  'Boolean',
  'String',
  'Symbol',
  'Date',
  'Promise',
  'RegExp',
  'Error',
  'AggregateError',
  'EvalError',
  'RangeError',
  'ReferenceError',
  'SyntaxError',
  'TypeError',
  'URIError',
  'globalThis',
  'JSON',
  'Math',
  'Intl',
  'ArrayBuffer',
  'Uint8Array',
  'Int8Array',
  'Uint16Array',
  'Int16Array',
  'Uint32Array',
  'Int32Array',
  'Float32Array',
  'Float64Array',
  'Uint8ClampedArray',
  'BigUint64Array',
  'BigInt64Array',
  'DataView',
  'Map',
  'BigInt',
  'Set',
  'WeakMap',
  'WeakSet',
  'Proxy',
  'Reflect',
  'FinalizationRegistry',
  'WeakRef',
  'decodeURI',
  'decodeURIComponent',
  'encodeURI',
  'encodeURIComponent',
  'escape',
  'unescape',
  'eval',
  'isFinite',
  'isNaN',
];
