import { RECORD, type Table } from '../render/table.ts';
import { pack } from '../render/texture.ts';
import { besideFigure, type Face, type Setting } from './setting.ts';

const ZERO = '0'.charCodeAt(0);

/** The ten figures of a typeface as bare numbers: figure by figure, and of each its layers from below. */
class Figures {
  /** Left, top, width and height in pixels, counted from where its room begins. */
  readonly boxes: Float64Array;
  /** Where it begins in the texture, and where it ends. */
  readonly pixels: Int32Array;
  /** Whether they lie in one texture, so that any of them can take the place of any other. */
  readonly areAlike: boolean;

  constructor(typeface: Face) {
    const figures = [...'0123456789'].map((figure) => typeface.glyph(figure));
    const pictures = figures.flatMap(({ pictures }) => pictures);
    this.boxes = Float64Array.from(
      figures.flatMap((figure) =>
        figure.pictures.flatMap(({ at, offset: [x, y] = [0, 0] }) => [x + besideFigure(typeface, figure), y, at[2], at[3]]),
      ),
    );
    this.pixels = Int32Array.from(
      pictures.flatMap(({ texture, at: [x, y, width, height] }) => [pack(texture, x, y), pack(texture, x + width, y + height)]),
    );
    this.areAlike = new Set(pictures.map(({ texture }) => texture)).size === 1 && pictures.length === 10 * typeface.layers;
  }
}

const known = new WeakMap<Face, Figures>();

/**
 * A number that changes in every frame, as it was last painted. All its figures have the same room, so a new one is
 * written right over the rectangles of the old one, and nothing is set or painted.
 */
export class RunningNumber {
  readonly #figures: Figures;
  readonly #layers: number;
  /** Three numbers for each letter: which of a layer's rectangles it has, and where its room begins, in units. */
  readonly #places: number[] = [];
  /** Rectangles in a layer. */
  #count = 0;

  /** `unit` is how long a pixel is. */
  constructor(
    { typeface, placed, count }: Setting,
    private readonly unit: number,
  ) {
    this.#figures = known.get(typeface) ?? new Figures(typeface);
    known.set(typeface, this.#figures);
    this.#layers = typeface.layers;
    for (const { piece, x, y } of placed.slice(0, count)) {
      this.#places.push(this.#count, (Math.round(x) - besideFigure(typeface, piece)) * unit, Math.round(y) * unit);
      if (piece.pictures.length > 0) this.#count++;
    }
  }

  /** Its rectangles begin at `first`. Answers false if more than figures has changed: then it must be painted anew. */
  exchange(before: string, text: string, quads: Table, first: number): boolean {
    const { boxes, pixels, areAlike } = this.#figures;
    if (text.length !== before.length || !areAlike) return false;
    const { floats, ints, changed } = quads;
    const { unit } = this;
    const places = this.#places;
    for (let i = 0; i < text.length; i++) {
      const figure = text.charCodeAt(i) - ZERO;
      const old = before.charCodeAt(i) - ZERO;
      if (figure === old) continue;
      if (figure < 0 || figure > 9 || old < 0 || old > 9) return false;
      for (let layer = 0; layer < this.#layers; layer++) {
        const quad = first + layer * this.#count + places[i * 3]!;
        const at = quad * RECORD;
        const from = figure * this.#layers + layer;
        const left = places[i * 3 + 1]! + boxes[from * 4]! * unit;
        const top = places[i * 3 + 2]! + boxes[from * 4 + 1]! * unit;
        floats[at] = left;
        floats[at + 1] = top;
        floats[at + 2] = left + boxes[from * 4 + 2]! * unit;
        floats[at + 3] = top + boxes[from * 4 + 3]! * unit;
        ints[at + 4] = pixels[from * 2]!;
        ints[at + 5] = pixels[from * 2 + 1]!;
        changed[quad >> 7] = 1;
      }
    }
    return true;
  }
}
