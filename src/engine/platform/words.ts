import type { WriteWord } from '../text/typeface.ts';

/** Writes words on a canvas, in the device's own fonts. `read` gives its pixels, four numbers for each. */
export const wordsWith =
  (canvas: HTMLCanvasElement, pen: CanvasRenderingContext2D, read: (width: number, height: number) => ArrayLike<number>): WriteWord =>
  (text, size) => {
    const font = `800 ${size}px sans-serif`;
    pen.font = font;
    const box = pen.measureText(text);
    const [left, top] = [Math.ceil(box.actualBoundingBoxLeft), Math.ceil(box.actualBoundingBoxAscent)];
    const width = Math.max(1, left + Math.ceil(box.actualBoundingBoxRight));
    const height = Math.max(1, top + Math.ceil(box.actualBoundingBoxDescent));
    [canvas.width, canvas.height] = [width, height]; // which also empties it, and forgets the font
    pen.font = font;
    pen.fillText(text, left, top);
    const pixels = read(width, height);
    const cover = Float32Array.from({ length: width * height }, (_, i) => pixels[i * 4 + 3]! / 255);
    return { advance: box.width, left, top, width, height, cover };
  };
