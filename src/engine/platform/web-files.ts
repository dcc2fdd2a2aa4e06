import type { Files } from './platform.ts';
import { webImageCache } from './web-images.ts';
import { wordsWith } from './words.ts';

function browserWords() {
  const canvas = document.createElement('canvas');
  const pen = canvas.getContext('2d', { willReadFrequently: true })!;
  return wordsWith(canvas, pen, (width, height) => pen.getImageData(0, 0, width, height).data);
}

export const webFiles: Files = {
  request: (address) => fetch(address),

  // Decoded beside the game's own work.
  picture: async (address, get) => createImageBitmap(await get(address), { premultiplyAlpha: 'premultiply', colorSpaceConversion: 'none' }),

  imageCache: webImageCache,

  writeWord: globalThis.document && browserWords(), // unit tests have no page

  pixelsOf({ texture: { source, width }, at: [left, top, wide, high] }) {
    if ('extension' in source) return undefined;
    if ('data' in source) {
      const rows = Array.from({ length: high }, (_, y) => ((top + y) * width + left) * 4);
      return rows.flatMap((start) => [...(source.data as Uint8Array).subarray(start, start + wide * 4)]);
    }
    const pen = Object.assign(document.createElement('canvas'), { width: wide, height: high }).getContext('2d')!;
    pen.drawImage(source as CanvasImageSource, -left, -top);
    return pen.getImageData(0, 0, wide, high).data;
  },
};
