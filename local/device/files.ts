import { host, type HostApi, type HostResource, type Preloaded, ResourceType } from '../../src/native/api.ts';
import { resolve } from './network.ts';

const { createImageBitmap, fetch, FontFace, OffscreenCanvas, XMLHttpRequest } = globalThis;
const fonts = Reflect.get(globalThis, 'fonts') as FontFaceSet;

/** Pixels that a texture can be made of, by what stands for them in scripts: the id of a picture, the number of a canvas, a video. */
export const pictures = new Map<unknown, TexImageSource>();

export type File = ReturnType<HostApi['__openResource']>;
const files = new Map<string, File>();

/** Versions of the game that were downloaded. They outlive the app's own storage, as files would. */
const loadedClients = (): string[] => JSON.parse(host.__getKeyValueFromAccountStorage('clients', '[]'));
export const keepClients = (change: (versions: readonly string[]) => readonly string[]): void =>
  host.__setKeyValueToAccountStorage('clients', JSON.stringify([...new Set(change(loadedClients()))]));

/** For texts that are written with this file. */
const addFont = async (address: string, file: BufferSource) =>
  void fonts.add(await new FontFace(address, file, { weight: '100 900' }).load());

export const forget = (address: string): void => void pictures.delete(address);

/** Makes a file ready, so that scripts get at it without waiting. */
export async function opened(address: string, type: ResourceType, file: Blob): Promise<File> {
  const record: HostResource = { type, id: address };
  switch (type) {
    case ResourceType.TEXT:
      return file.text();
    case ResourceType.PVR:
      return new Uint8Array(await file.arrayBuffer());
    case ResourceType.IMAGE: {
      const picture = await createImageBitmap(file, { colorSpaceConversion: 'none' });
      const { width, height } = picture;
      // WebGL can take a canvas with or without its colours multiplied, as the scripts wish; a bitmap stays as it is.
      const canvas = new OffscreenCanvas(width, height);
      canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(picture);
      pictures.set(address, canvas);
      return { ...record, width, height };
    }
    case ResourceType.ARCHIVE:
      keepClients((versions) => versions.concat(/([\d.]+)\.zip$/.exec(address)![1]!));
      return record;
    case ResourceType.FONT:
      await addFont(address, await file.arrayBuffer());
      return record;
    default:
      return record;
  }
}

type Answer = Parameters<Preloaded>;
const underWay = new Map<string, Promise<Answer>>();

/** Brings a file into the cache, once for all who ask meanwhile. */
export function preload(address: string, type: ResourceType): Promise<Answer> {
  const answer = underWay.get(address) ?? fetched(address, type).finally(() => underWay.delete(address));
  underWay.set(address, answer);
  return answer;
}

async function fetched(address: string, type: ResourceType): Promise<Answer> {
  if (files.has(address) || type === ResourceType.SCRIPT) return [200]; // the browser fetches a script when it runs it
  try {
    const answer = await fetch(resolve(address));
    const file = await answer.blob();
    if (answer.ok) files.set(address, await opened(address, type, file));
    return [answer.status, file.size, Array.from(answer.headers, (header) => header.join(': ')).join('\r\n')];
  } catch {
    return [0, 0, undefined, 7]; // no connection, or no file of this kind
  }
}

/** Texts that came with the app need no download. Of all sets of pictures, its store has given it one. */
function ownText(address: string, set: string): string | undefined {
  const [, asked = set] = /assets\/(\d+)W\//.exec(address) ?? [];
  if (!address.startsWith('public/') || asked !== set) return undefined;
  const request = new XMLHttpRequest();
  request.open('GET', resolve(address), false);
  request.send();
  return request.status === 200 ? request.responseText : undefined;
}

/** In this context, from the files that players get. */
export const runScript = (address: string): Promise<unknown> => import(/* @vite-ignore */ resolve(address));

export const cacheWith = (set: string): Partial<HostApi> => ({
  __preloadResource: (address, type, done) => void preload(address, type).then((answer) => done(...answer)),
  __openResource: (address, type) => files.get(address) ?? (type === ResourceType.TEXT ? ownText(address, set) : undefined),
  __removeCachedFile(address) {
    forget(address);
    return files.delete(address);
  },
  __isDownloadedAsset: (address) => files.has(address),
  __getLoadedClients: (done) => done(loadedClients()),
  __removeLoadedClient: (version) => keepClients((versions) => versions.filter((other) => other !== version)),
  __loadScript(address, loaded, failed) {
    runScript(address).then(loaded, (error: unknown) => {
      console.error(`${address} does not run.`, error);
      failed();
    });
  },
});
