import { colorOf } from '../nodes/values.ts';
import type { Shape } from './shape.ts';
import type { ColorStop, Outline, TextStyle } from './style.ts';

/** Red, green and blue, from 0 to 255. */
type Paint = readonly [red: number, green: number, blue: number];
/** A line round the letters, of which `reach` pixels lie outside, and perhaps a shadow beneath it. */
interface Coat {
  readonly reach: number;
  readonly paint: Paint;
  readonly shadow: Paint;
  readonly opacity: number;
  readonly isHollow: boolean;
}
const paint = (color = '#000000'): Paint => {
  const number = colorOf(color);
  return [number & 255, (number >> 8) & 255, (number >> 16) & 255];
};

const shade: Paint = [58, 12, 48];
/** Four numbers for each pixel: red, green, blue and alpha. The pen stands `left` and `top` pixels inside. */
export interface Drawing {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  readonly pixels: Uint8Array;
}

/** Smaller letters have no room for lit edges. */
const smallestLit = 20;

/** Colours the letters of one style and size. All lengths are pixels. */
export class Ink {
  /** How far lines stand over the letters, and how far the shadow falls. */
  readonly reach: number;
  readonly drop: number;
  /** What lies beneath the face, from below. */
  readonly #coats: readonly Coat[];
  readonly #isLit: boolean;
  /** The colours of the rows from the top of the capitals to the line. */
  readonly #rows: readonly Paint[];

  constructor(
    { face, lit = false, outline, rim, shadow }: TextStyle,
    private readonly size: number,
    capitals: number,
  ) {
    this.reach = (Math.max(outline?.width ?? 0, rim?.width ?? 0) * size) / 2;
    this.drop = shadow ? Math.max(1, Math.round(shadow.y * size)) : 0;
    const line = (look: Outline | undefined, shadow?: TextStyle['shadow']): Coat | undefined =>
      look || shadow
        ? {
            reach: ((look?.width ?? 0) * size) / 2,
            paint: paint(look?.color),
            shadow: paint(shadow?.color),
            opacity: shadow?.opacity ?? 0,
            isHollow: look?.isHollow ?? false,
          }
        : undefined;
    // A shadow has the colour of the outline, so the outlines of neighbours don't mind it. A bright rim would.
    const coats = rim ? [line(undefined, shadow), line(rim), line(outline)] : [line(outline, shadow)];
    this.#coats = coats.filter((coat) => coat !== undefined);
    this.#isLit = lit && size >= smallestLit;
    this.#rows = gradient(typeof face === 'string' ? [face] : face, Math.max(1, Math.round(capitals)));
  }

  /** How many pictures each letter has. All of a text's letters lie in one before the next begins, or they would cover each other. */
  get layers(): number {
    return this.#coats.length + 1;
  }

  /** The pictures of a letter of that width, from below. */
  draw(shape: Shape, advance: number): Drawing[] {
    return [...this.#coats.map((coat) => this.#coat(shape, advance, coat)), this.#face(shape)];
  }

  #face({ width, height, left, top, cover }: Shape): Drawing {
    // Without the room for what lies beneath.
    const edge = Math.floor(this.reach);
    const own = { left: left - edge, top: top - edge, width: width - 2 * edge, height: height - 2 * edge - this.drop };
    const pixels = new Uint8Array(own.width * own.height * 4);
    const [near, far] = [0.018, 0.04].map((part) => Math.max(1, Math.round(this.size * part)) * width) as [number, number];
    /** How little of the letter lies above a pixel, or below it with `way` 1: much at its edges, nothing within. */
    const isEdge = (at: number, way: number) => 1 - ((cover[at + way * near] ?? 0) + (cover[at + way * far] ?? 0)) / 2;
    for (let y = 0, to = 0; y < own.height; y++) {
      const color = this.#rows[Math.min(this.#rows.length - 1, Math.max(0, y - own.top + this.#rows.length))]!;
      for (let x = 0, at = (y + edge) * width + edge; x < own.width; x++, at++, to += 4) {
        const alpha = cover[at]!;
        if (alpha === 0) continue;
        const light = this.#isLit ? 0.8 * isEdge(at, -1) : 0;
        const dark = this.#isLit ? 0.45 * isEdge(at, 1) : 0;
        for (let i = 0; i < 3; i++) pixels[to + i] = mix(mix(color[i]!, 255, light), shade[i]!, dark);
        pixels[to + 3] = alpha * 255;
      }
    }
    return { ...own, pixels };
  }

  #coat({ width, height, left, top, cover, away }: Shape, advance: number, { reach, paint, shadow, opacity, isHollow }: Coat): Drawing {
    const pixels = new Uint8Array(width * height * 4);
    const fat = (at: number, by: number) => (by === 0 || cover[at] === 1 ? cover[at]! : Math.max(0, Math.min(1, by + 0.5 - away[at]!)));
    // Shadows of neighbours overlap as far as their outlines do. There each of them fades, and both together are as dark as one.
    const dark = Float32Array.from({ length: opacity > 0 ? width : 0 }, (_, x) => {
      const inside = Math.min(x - left, left + advance - x) + 0.5;
      return this.reach === 0 ? opacity : opacity * Math.max(0, Math.min(1, (inside / this.reach + 1) / 2));
    });
    const above = this.drop * width;
    for (let at = 0; at < width * height; at++) {
      const line = reach > 0 ? Math.max(0, fat(at, reach) - (isHollow ? cover[at]! : 0)) : 0;
      const shade = line < 1 && opacity > 0 && at >= above ? (1 - line) * fat(at - above, this.reach) * dark[at % width]! : 0;
      const alpha = line + shade;
      if (alpha === 0) continue;
      for (let i = 0; i < 3; i++) pixels[at * 4 + i] = (line * paint[i]! + shade * shadow[i]!) / alpha;
      pixels[at * 4 + 3] = alpha * 255;
    }
    return { left, top, width, height, pixels };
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
