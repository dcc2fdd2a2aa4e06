import { type Picture, Texture } from '../render/texture.ts';
import type { Drawing } from './ink.ts';

/** Pixels at each side of a sheet, and so the most that a word may be long. */
export const sheetSize = 1024;

/** A texture that fills up with letters, in rows: the next one stands beside the last of about its height. */
class Sheet {
  readonly #pixels = new Uint8Array(sheetSize * sheetSize * 4);
  readonly texture = new Texture({ width: sheetSize, height: sheetSize, data: this.#pixels });
  readonly #rows: { readonly y: number; readonly height: number; filled: number }[] = [];
  #filled = 0;

  /** Where there is room for a picture of that size. */
  room(width: number, height: number): readonly [x: number, y: number] | undefined {
    let row = this.#rows.find((row) => row.height >= height && row.height <= height * 1.25 && row.filled + width <= sheetSize);
    if (!row) {
      if (this.#filled + height > sheetSize) return undefined;
      row = { y: this.#filled, height, filled: 0 };
      this.#filled += height;
      this.#rows.push(row);
    }
    row.filled += width;
    return [row.filled - width, row.y];
  }

  put(pixels: Uint8Array, x: number, y: number, width: number, height: number): void {
    for (let row = 0; row < height; row++)
      this.#pixels.set(pixels.subarray(row * width * 4, (row + 1) * width * 4), ((y + row) * sheetSize + x) * 4);
    this.texture.changed(x, y, width, height);
  }
}

/** All letters that have been drawn for the screen. */
export class Sheets {
  readonly #sheets: Sheet[] = [];

  get count(): number {
    return this.#sheets.length;
  }

  /** The picture's own point 0, 0 is where the pen stood, and its unit is a pixel. */
  add({ width, height, left, top, pixels }: Drawing): Picture {
    for (let i = 0; ; i++) {
      const sheet = (this.#sheets[i] ??= new Sheet());
      const room = sheet.room(width, height);
      if (!room) continue;
      sheet.put(pixels, ...room, width, height);
      return { texture: sheet.texture, at: [...room, width, height], size: [width, height], offset: [-left, -top], scale: 1 };
    }
  }

  /** From now on letters are drawn on new sheets. The old ones go when nothing on the screen shows them any more. */
  clear(): void {
    for (const { texture } of this.#sheets.splice(0)) texture.dispose();
  }
}
