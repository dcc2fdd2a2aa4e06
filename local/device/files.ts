import { type HostApi, type HostResource, ResourceType } from '../../src/host/api.ts';
import { resolve } from './network.ts';

const { createImageBitmap, fetch, FontFace, OffscreenCanvas, XMLHttpRequest } = globalThis;
const fonts = Reflect.get(globalThis, 'fonts') as FontFaceSet;

/** Pixels that a texture can be made of, by what stands for them in scripts: the id of a picture, the number of a canvas, a video. */
export const pictures = new Map<unknown, TexImageSource>();

type File = ReturnType<HostApi['__openResource']>;
const files = new Map<string, File>();

/** Makes a file ready, so that scripts get at it without waiting. */
async function opened(address: string, type: ResourceType, file: Blob): Promise<File> {
  const record: HostResource = { type, id: address };
  switch (type) {
    case ResourceType.TEXT:
    case ResourceType.SCRIPT:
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
    case ResourceType.FONT:
      fonts.add(await new FontFace(address, await file.arrayBuffer()).load());
      return record;
    default:
      return record;
  }
}

async function fetched(address: string, type: ResourceType): Promise<Parameters<Parameters<HostApi['__preloadResource']>[2]>> {
  if (files.has(address)) return [200];
  try {
    const answer = await fetch(resolve(address));
    const file = await answer.blob();
    if (answer.ok) files.set(address, await opened(address, type, file));
    return [answer.status, file.size, Array.from(answer.headers, (header) => header.join(': ')).join('\r\n')];
  } catch {
    return [0, 0, undefined, 7]; // no connection, or no file of this kind
  }
}

/** Texts that came with the app need no download. */
function ownText(address: string): string | undefined {
  if (address.startsWith('http')) return undefined;
  const request = new XMLHttpRequest();
  request.open('GET', resolve(address), false);
  request.send();
  return request.status === 200 ? request.responseText : undefined;
}

export const cache: Partial<HostApi> = {
  __preloadResource: (address, type, done) => void fetched(address, type).then((answer) => done(...answer)),
  __openResource: (address, type) => files.get(address) ?? (type === ResourceType.TEXT ? ownText(address) : undefined),
  __removeCachedFile(address) {
    pictures.delete(address);
    return files.delete(address);
  },
  __isDownloadedAsset: (address) => files.has(address),
  __loadScript(address, loaded, failed) {
    import(/* @vite-ignore */ resolve(address)).then(loaded, failed);
  },
};
