import { colorOf } from '../nodes/values.ts';
import type { Shape } from './shape.ts';
import type { ColorStop, TextStyle } from './style.ts';

/** Red, green and blue, from 0 to 255. */
type Paint = readonly [red: number, green: number, blue: number];
const paint = (color: string): Paint => {
  const number = colorOf(color);
  return [number & 255, (number >> 8) & 255, (number >> 16) & 255];
};

const light: Paint = [255, 255, 255];
const shade: Paint = [58, 12, 48];
/** Smaller letters have no room for lit edges. */
const smallestLit = 20;

/** Colours the letters of one style and size. All lengths are pixels, all pictures have red, green, blue and alpha for each pixel. */
export class Ink {
  readonly hasUnder: boolean;
  /** How far outline and rim stand over the letters, and how far the shadow falls. */
  readonly reach: number;
  readonly drop: number;
  readonly #outline: number;
  readonly #rim: number;
  readonly #isLit: boolean;
  /** From the top of the capitals to the line. */
  readonly #rows: readonly Paint[];

  constructor(
    private readonly style: TextStyle,
    private readonly size: number,
    capitals: number,
  ) {
    const { face, lit = false, outline, rim, shadow } = style;
    this.#outline = ((outline?.width ?? 0) * size) / 2;
    this.#rim = ((rim?.width ?? 0) * size) / 2;
    this.reach = Math.max(this.#outline, this.#rim);
    this.drop = shadow ? Math.max(1, Math.round(shadow.y * size)) : 0;
    this.hasUnder = this.reach > 0 || this.drop > 0;
    this.#isLit = lit && size >= smallestLit;
    this.#rows = gradient(typeof face === 'string' ? [face] : face, Math.max(1, Math.round(capitals)));
  }

  face({ width, height, top, cover }: Shape): Uint8Array {
    const picture = new Uint8Array(width * height * 4);
    const rows = this.#rows;
    const [near, far] = [0.018, 0.04].map((part) => Math.max(1, Math.round(this.size * part)) * width) as [number, number];
    /** How little of the letter lies above or below a pixel: much at its edges, nothing within. */
    const edge = (at: number, way: number) => 1 - ((cover[at + way * near] ?? 0) + (cover[at + way * far] ?? 0)) / 2;
    for (let at = 0; at < width * height; at++) {
      const alpha = cover[at]!;
      if (alpha === 0) continue;
      const row = Math.floor(at / width) - top + rows.length;
      const color = rows[Math.min(rows.length - 1, Math.max(0, row))]!;
      const [lit, dark] = this.#isLit ? [0.8 * edge(at, -1), 0.45 * edge(at, 1)] : [0, 0];
      for (let i = 0; i < 3; i++) picture[at * 4 + i] = mix(mix(color[i]!, light[i]!, lit), shade[i]!, dark);
      picture[at * 4 + 3] = alpha * 255;
    }
    return picture;
  }

  /** What lies beneath a letter, from below: shadow, rim and outline. */
  under({ width, height, left, cover, away }: Shape, advance: number): Uint8Array {
    const { outline, rim, shadow } = this.style;
    const picture = new Uint8Array(width * height * 4);
    const fat = (at: number, reach: number) =>
      reach === 0 ? (cover[at] ?? 0) : Math.max(0, Math.min(1, Math.max(cover[at] ?? 0, reach + 0.5 - (away[at] ?? Infinity))));
    /** Shadows of neighbours overlap as far as their outlines do. There each of them fades, and both together are as dark as one. */
    const fade = (at: number) => {
      const x = (at % width) - left + 0.5;
      return this.reach === 0 ? 1 : Math.max(0, Math.min(1, (Math.min(x, advance - x) / this.reach + 1) / 2));
    };
    const coats = [
      shadow && { color: paint(shadow.color), covers: (at: number) => fat(at - this.drop * width, this.reach) * shadow.opacity * fade(at) },
      rim && { color: paint(rim.color), covers: (at: number) => fat(at, this.#rim) },
      outline && { color: paint(outline.color), covers: (at: number) => fat(at, this.#outline) },
    ].filter((coat) => coat !== undefined);
    for (let at = 0; at < width * height; at++) {
      let [red, green, blue, alpha] = [0, 0, 0, 0];
      for (const { color, covers } of coats) {
        const part = covers(at);
        red = mix(red, color[0], part);
        green = mix(green, color[1], part);
        blue = mix(blue, color[2], part);
        alpha = mix(alpha, 1, part);
      }
      if (alpha === 0) continue;
      picture[at * 4] = red / alpha;
      picture[at * 4 + 1] = green / alpha;
      picture[at * 4 + 2] = blue / alpha;
      picture[at * 4 + 3] = alpha * 255;
    }
    return picture;
  }
}

const mix = (from: number, to: number, part: number) => from + (to - from) * part;

/** The colour of each row, from above. */
function gradient(stops: readonly ColorStop[], rows: number): Paint[] {
  const colors = stops.map((stop, i) => {
    const [color, at] = typeof stop === 'string' ? [stop, i / Math.max(1, stops.length - 1)] : stop;
    return { color: paint(color), at };
  });
  return Array.from({ length: rows }, (_, row) => {
    const at = (row + 0.5) / rows;
    const next = colors.find((stop) => stop.at >= at) ?? colors.at(-1)!;
    const last = colors.findLast((stop) => stop.at < at) ?? next;
    const part = next === last ? 0 : (at - last.at) / (next.at - last.at);
    return [0, 1, 2].map((i) => mix(last.color[i]!, next.color[i]!, part)) as unknown as Paint;
  });
}
