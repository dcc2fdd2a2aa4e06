import type { WriteWord } from '../text/typeface.ts';

/** Writes words on a canvas, in the device's own fonts. `read` gives its pixels, four numbers for each. */
export const wordsWith =
  (canvas: HTMLCanvasElement, pen: CanvasRenderingContext2D, read: (width: number, height: number) => ArrayLike<number>): WriteWord =>
  (text, size) => {
    const font = `800 ${size}px sans-serif`;
    pen.font = font;
    const box: Pick<TextMetrics, 'width'> & Partial<TextMetrics> = pen.measureText(text);
    // Some phones only know how wide a text is.
    const left = Math.ceil(box.actualBoundingBoxLeft ?? 0);
    const top = Math.ceil(box.actualBoundingBoxAscent ?? size);
    const width = Math.max(1, left + Math.ceil(box.actualBoundingBoxRight ?? box.width));
    const height = Math.max(1, top + Math.ceil(box.actualBoundingBoxDescent ?? size / 3));
    [canvas.width, canvas.height] = [width, height]; // which also empties it, and forgets the font
    pen.font = font;
    pen.fillText(text, left, top);
    const pixels = read(width, height);
    const cover = Float32Array.from({ length: width * height }, (_, i) => pixels[i * 4 + 3]! / 255);
    return { advance: box.width, left, top, width, height, cover };
  };
