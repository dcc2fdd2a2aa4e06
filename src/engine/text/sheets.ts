import { type Picture, Texture } from '../render/texture.ts';
import { newPen, type Pen } from './ink.ts';

/** Pixels at each side of a sheet. */
const side = 1024;

/** How far a drawing reaches from the point where the pen stands, in whole pixels. */
export interface Extent {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** A texture that fills up with letters, in rows: the next one stands beside the last of about its height. */
class Sheet {
  readonly pen = newPen(side, side);
  readonly texture = new Texture(this.pen.canvas);
  readonly #rows: { readonly y: number; readonly height: number; filled: number }[] = [];
  #filled = 0;

  room(width: number, height: number): Picture['at'] | undefined {
    let row = this.#rows.find((row) => row.height >= height && row.height <= height * 1.25 && row.filled + width <= side);
    if (!row) {
      if (this.#filled + height > side) return undefined;
      row = { y: this.#filled, height, filled: 0 };
      this.#filled += height;
      this.#rows.push(row);
    }
    row.filled += width;
    return [row.filled - width, row.y, width, height];
  }
}

/** All letters that have been drawn for the screen. */
export class Sheets {
  readonly #sheets: Sheet[] = [];

  get count(): number {
    return this.#sheets.length;
  }

  /** The picture's own point 0, 0 is where the pen stands, and one unit of it is a pixel. */
  draw({ left, top, right, bottom }: Extent, draw: (pen: Pen) => void): Picture {
    // A pixel is left free all round, or smooth edges would catch the neighbour's.
    const size = [left + right + 2, top + bottom + 2] as const;
    const scale = Math.min(1, side / Math.max(...size));
    const [sheet, at] = this.#room(Math.ceil(size[0] * scale), Math.ceil(size[1] * scale));
    const { pen } = sheet;
    pen.save();
    pen.beginPath();
    pen.rect(...at);
    pen.clip();
    pen.transform(scale, 0, 0, scale, at[0] + (left + 1) * scale, at[1] + (top + 1) * scale);
    draw(pen);
    pen.restore();
    sheet.texture.changed(...at);
    return { texture: sheet.texture, at, size, offset: [-left - 1, -top - 1], scale };
  }

  #room(width: number, height: number): [Sheet, Picture['at']] {
    for (let i = 0; ; i++) {
      const sheet = (this.#sheets[i] ??= new Sheet());
      const at = sheet.room(width, height);
      if (at) return [sheet, at];
    }
  }

  /** From now on letters are drawn on new sheets. The old ones go when nothing on the screen shows them any more. */
  clear(): void {
    for (const { texture } of this.#sheets.splice(0)) texture.dispose();
  }
}
