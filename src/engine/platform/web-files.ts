import { Category, logger } from '../../runtime/log.ts';
import type { TextureSource } from '../render/texture.ts';
import type { Files } from './platform.ts';
import { webImageCache } from './web-images.ts';
import { wordsWith } from './words.ts';

const log = logger('WebFiles', Category.RESOURCES);

function browserWords() {
  const canvas = document.createElement('canvas');
  const pen = canvas.getContext('2d', { willReadFrequently: true })!;
  return wordsWith(canvas, pen, (width, height) => pen.getImageData(0, 0, width, height).data);
}

/** Beside the game's own work, if the browser can do that. With `colorSpaceConversion: 'none'` it would copy each picture within that work. */
async function decoded(file: Blob): Promise<TextureSource> {
  try {
    return await createImageBitmap(file, { premultiplyAlpha: 'premultiply' });
  } catch (reason) {
    const image = await elementOf(file).catch(() => undefined);
    if (!image) throw reason;
    log.error(`Failed to create image bitmap. Reason: ${reason}`);
    return image;
  }
}
async function elementOf(file: Blob): Promise<HTMLImageElement> {
  const image = Object.assign(new Image(), { src: URL.createObjectURL(file) });
  return image
    .decode()
    .then(() => image)
    .finally(() => URL.revokeObjectURL(image.src));
}

/** Milliseconds: a connection that brings nothing for so long has died, as when a phone has slept or changed its network. */
const longestSilence = 20_000;

/** However long a file takes, it is given up only when nothing more comes of it. */
async function request(address: string): ReturnType<Files['request']> {
  const stop = new AbortController();
  const soon = <T>(work: Promise<T>): Promise<T> => {
    const timer = setTimeout(() => stop.abort(new Error('The connection has gone silent')), longestSilence);
    return work.finally(() => clearTimeout(timer));
  };
  const { ok, status, headers, body } = await soon(fetch(address, { signal: stop.signal }));
  return {
    ok,
    status,
    async blob() {
      const parts: Uint8Array<ArrayBuffer>[] = [];
      const reader = body?.getReader();
      while (reader) {
        const { value } = await soon(reader.read());
        if (!value) break;
        parts.push(value);
      }
      return new Blob(parts, { type: headers.get('content-type') ?? '' });
    },
  };
}

export const webFiles: Files = {
  request,

  picture: async (address, get) => decoded(await get(address)),

  imageCache: webImageCache,

  writeWord: globalThis.document && browserWords(), // unit tests have no page

  pixelsOf({ texture: { source, width }, at: [left, top, wide, high] }) {
    if ('extension' in source) return undefined;
    if ('data' in source) {
      const rows = Array.from({ length: high }, (_, y) => ((top + y) * width + left) * 4);
      return rows.flatMap((start) => [...(source.data as Uint8Array).subarray(start, start + wide * 4)]);
    }
    const pen = Object.assign(document.createElement('canvas'), { width: wide, height: high }).getContext('2d', {
      willReadFrequently: true,
    })!;
    pen.drawImage(source as CanvasImageSource, -left, -top);
    return pen.getImageData(0, 0, wide, high).data;
  },
};
