import type { Files } from './platform.ts';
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

  writeWord: globalThis.document && browserWords(), // unit tests have no page

  pixelsOf({ texture, at, size, offset = [0, 0], scale }, side) {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = side;
    const pen = canvas.getContext('2d')!;
    pen.scale(side / size[0], side / size[1]);
    pen.drawImage(texture.source as CanvasImageSource, ...at, ...offset, at[2] / scale, at[3] / scale);
    return pen.getImageData(0, 0, side, side).data;
  },
};
