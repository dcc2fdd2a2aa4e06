/*
 * Measures a word, draws it on a canvas that all calls share, and reads back how much of each
 * pixel it covers.
 */
import type { DrawnWord } from '../text/shape.ts';

let pen: CanvasRenderingContext2D | undefined;

/** Writes a word in the browser's own fonts. */
export function writeWord(text: string, size: number): DrawnWord {
  const canvas = pen?.canvas ?? document.createElement('canvas');
  pen ??= canvas.getContext('2d', { willReadFrequently: true })!;
  const font = `800 ${size}px sans-serif`;
  pen.font = font;
  const box = pen.measureText(text);
  const [left, top] = [Math.ceil(box.actualBoundingBoxLeft), Math.ceil(box.actualBoundingBoxAscent)];
  // At least one pixel, as a blank word may measure nothing and an empty area can't be read back.
  const width = Math.max(1, left + Math.ceil(box.actualBoundingBoxRight));
  const height = Math.max(1, top + Math.ceil(box.actualBoundingBoxDescent));
  [canvas.width, canvas.height] = [width, height]; // which also empties it, and forgets the font
  pen.font = font;
  pen.fillText(text, left, top);
  // Only the alpha of these four bytes a pixel is used, from 0 to 255.
  const { data } = pen.getImageData(0, 0, width, height);
  return {
    advance: box.width,
    left,
    top,
    width,
    height,
    cover: Float32Array.from({ length: width * height }, (_, i) => data[i * 4 + 3]! / 255),
  };
}
