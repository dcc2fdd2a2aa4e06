/**
 * `phone.html?host=stranger`: an app that somebody else has made, with the package that players get and nothing else. It has
 * only the functions that an app must have, calls and answers as strictly as a real one, and its engine is old. Its plug-ins
 * are in `foreign.ts`.
 */

import { unzipSync } from 'fflate';
import { host, type HostApi, type Preloaded, ResourceType } from '../../src/native/api.ts';
import { type File, forget, keepClients, opened } from './files.ts';
import { isOfApp, resolve } from './network.ts';

const { caches, fetch, Response, XMLHttpRequest } = globalThis;

type Answer = Parameters<Preloaded>;
const files = new Map<string, File>();
const scripts = new Map<string, string>();
const keyOf = (address: string) => `/kept?${encodeURIComponent(address)}`;

/** What it has once, it keeps, also from one start to the next. The headers are there only when it has been fetched. */
async function bring(address: string, type: ResourceType): Promise<Answer> {
  const kept = await caches.open('phone');
  const known = await kept.match(keyOf(address));
  const answer = known ?? (await fetch(resolve(address)).catch(() => undefined));
  if (!answer) return [0, 0, undefined, 7];
  const headers = Array.from(answer.headers, (header) => header.join(': ')).join('\r\n');
  if (!answer.ok) return [answer.status, 0, headers];
  if (!known && !isOfApp(address)) await kept.put(keyOf(address), answer.clone());
  const file = await answer.blob();
  if (type === ResourceType.SCRIPT) scripts.set(address, await file.text());
  else if (type === ResourceType.ARCHIVE) await unpack(kept, address, new Uint8Array(await file.arrayBuffer()));
  else files.set(`${type} ${address}`, await opened(address, type, file));
  return known ? [200, file.size] : [200, file.size, headers];
}

/** The files of a version lie where they would have been fetched from. */
async function unpack(kept: Cache, address: string, archive: Uint8Array<ArrayBuffer>): Promise<void> {
  const [, folder = '', version = ''] = /^(.*\/([\d.]+))\.zip$/.exec(address) ?? [];
  for (const [name, bytes] of Object.entries(unzipSync(archive)))
    await kept.put(keyOf(`${folder}/${name}`), new Response(bytes as Uint8Array<ArrayBuffer>));
  keepClients((versions) => versions.concat(version));
}

/** Texts of its package need no fetching. */
function ownText(address: string): string | undefined {
  if (!isOfApp(address)) return undefined;
  const request = new XMLHttpRequest();
  request.open('GET', resolve(address), false);
  request.send();
  return request.status === 200 ? request.responseText : undefined;
}

export const strangeCache: Partial<HostApi> = {
  __preloadResource: (address, type, done) => void bring(address, type).then((answer) => done(...answer)),
  __openResource: (address, type) => files.get(`${type} ${address}`) ?? (type === ResourceType.TEXT ? ownText(address) : undefined),
  __removeCachedFile(address) {
    forget(address);
    scripts.delete(address);
    for (const key of files.keys()) if (key.endsWith(` ${address}`)) files.delete(key);
    void caches.open('phone').then((kept) => kept.delete(keyOf(address)));
    return true;
  },
  __isDownloadedAsset: (address) => [...files.keys()].some((key) => key.endsWith(` ${address}`)),
  __loadScript(address, loaded, failed) {
    try {
      runText(address);
      loaded();
    } catch (error) {
      host.__logRaw('ERROR', 'host', `${address} does not run: ${String(error)}`);
      failed();
    }
  },
};

/** Only a plain script, and only one that has been fetched. */
function runText(address: string): void {
  const text = scripts.get(address);
  if (text === undefined) throw new Error('It is not on the device.');
  // oxlint-disable-next-line no-eval -- as a phone's engine does
  (0, eval)(`${text}\n//# sourceURL=${address}`);
}

export async function runStrangely(address: string): Promise<void> {
  await bring(address, ResourceType.SCRIPT);
  runText(address);
}

const young = 'at findLast findLastIndex toSorted toReversed toSpliced with replaceAll hasOwn'.split(' ');

/** The engine forgets what has come to the language since 2020, and can't tell letters from other signs. */
export function growOld(): void {
  for (const place of [Array.prototype, Object.getPrototypeOf(Uint8Array.prototype), String.prototype, Object])
    for (const name of young) Reflect.deleteProperty(place, name);
  for (const name of ['WeakRef', 'AggregateError', 'FinalizationRegistry']) Reflect.deleteProperty(globalThis, name);
  const read = (target: typeof RegExp, [pattern, flags]: [pattern: string | RegExp, flags?: string]) => {
    if (String(pattern).includes('\\p{')) throw new SyntaxError('Invalid property name');
    return new target(pattern, flags);
  };
  globalThis.RegExp = new Proxy(RegExp, {
    construct: (target, args) => read(target, args as never),
    apply: (target, _, args) => read(target, args as never),
  });
}
