import type { Extent } from './sheets.ts';
import type { ColorStop, TextStyle } from './style.ts';

export type Pen = CanvasRenderingContext2D;

/** Draws letters of one style and size. The pen stands on the line at 0, 0; all lengths are pixels. */
export class Ink {
  /** From the line to the top of the capitals. */
  readonly capitals: number;
  readonly hasUnder: boolean;
  readonly #font: string;
  /** Width of the widest line round the letters. */
  readonly #fat: number;
  readonly #drop: number;

  constructor(
    readonly style: TextStyle,
    readonly size: number,
  ) {
    const { font, outline, rim, shadow } = style;
    this.#font = `${size}px ${font.map((name) => `"${name}"`).join(', ')}, sans-serif`;
    this.#fat = Math.max(outline?.width ?? 0, rim?.width ?? 0) * size;
    this.#drop = shadow ? Math.max(1, shadow.y * size) : 0;
    this.hasUnder = this.#fat > 0 || shadow !== undefined;
    this.capitals = hasScreen ? this.#measure('H').actualBoundingBoxAscent : size * 0.7;
  }

  width(text: string): number {
    return hasScreen ? this.#measure(text).width : text.length * this.size * 0.5;
  }

  /** How far the letters reach, or all that lies beneath them. */
  extent(text: string, under: boolean): Extent {
    const { actualBoundingBoxLeft, actualBoundingBoxAscent, actualBoundingBoxRight, actualBoundingBoxDescent } = this.#measure(text);
    const reach = under ? this.#fat / 2 : 0;
    return {
      left: Math.ceil(actualBoundingBoxLeft + reach),
      top: Math.ceil(actualBoundingBoxAscent + reach),
      right: Math.ceil(actualBoundingBoxRight + reach),
      bottom: Math.ceil(actualBoundingBoxDescent + reach + (under ? this.#drop : 0)),
    };
  }

  #measure(text: string): TextMetrics {
    return this.#take(scratchPen()).measureText(text);
  }

  /** What lies beneath the letters, from below: shadow, rim, outline. */
  drawUnder(pen: Pen, text: string): void {
    const { outline, rim, shadow } = this.style;
    this.#take(pen);
    if (shadow) {
      this.#drawFat(pen, text, this.#fat, shadow.color, this.#drop);
      this.#thin(pen, this.width(text), 1 - shadow.opacity);
    }
    if (rim) this.#drawFat(pen, text, rim.width * this.size, rim.color);
    if (outline) this.#drawFat(pen, text, outline.width * this.size, outline.color);
  }

  #drawFat(pen: Pen, text: string, width: number, color: string, y = 0): void {
    pen.fillStyle = pen.strokeStyle = color;
    pen.lineWidth = width;
    if (width > 0) pen.strokeText(text, 0, y);
    pen.fillText(text, 0, y);
  }

  /**
   * Lets the ground shine through a shadow. Shadows of neighbours overlap as far as their outlines do; there each of them
   * fades, and both together are as dark as one.
   */
  #thin(pen: Pen, width: number, through: number): void {
    const length = width + this.#fat;
    const end = Math.min(0.5, this.#fat / length);
    const atEnds = end > 0 ? 1 : through;
    const fade = pen.createLinearGradient(-this.#fat / 2, 0, width + this.#fat / 2, 0);
    const stops = [[0, atEnds], [end, through], [1 - end, through], [1, atEnds]] as const; // prettier-ignore
    for (const [at, alpha] of stops) fade.addColorStop(at, `rgba(0,0,0,${alpha})`);
    pen.globalCompositeOperation = 'destination-out';
    pen.fillStyle = fade;
    pen.fillRect(-length, -4 * this.size, 3 * length, 8 * this.size);
    pen.globalCompositeOperation = 'source-over';
  }

  drawFace(pen: Pen, text: string): void {
    const { face, lit } = this.style;
    this.#take(pen).fillStyle = typeof face === 'string' ? face : this.#gradient(pen, face);
    pen.fillText(text, 0, 0);
    if (!lit || this.size < smallestLit) return;
    // Lines along the edges, kept to the letters. Moved down they are seen at the upper edges, moved up at the lower ones.
    pen.globalCompositeOperation = 'source-atop';
    for (const { color, way } of edges)
      for (const depth of edgeDepths) {
        pen.strokeStyle = color;
        pen.lineWidth = depth * this.size;
        pen.strokeText(text, 0, (way * pen.lineWidth) / 2);
      }
    pen.globalCompositeOperation = 'source-over';
  }

  #take(pen: Pen): Pen {
    pen.font = this.#font;
    pen.lineJoin = 'round';
    return pen;
  }

  #gradient(pen: Pen, stops: readonly ColorStop[]): CanvasGradient {
    const gradient = pen.createLinearGradient(0, -this.capitals, 0, 0);
    stops.forEach((stop, i) => {
      const [color, at] = typeof stop === 'string' ? [stop, i / Math.max(1, stops.length - 1)] : stop;
      gradient.addColorStop(at, color);
    });
    return gradient;
  }
}

/** In unit tests there is none. Then letters are half as wide as high, and never drawn. */
export const hasScreen = typeof document !== 'undefined';

/** Several thin coats look softer than one. */
const edgeDepths = [0.012, 0.024, 0.036, 0.048];
const edges = [
  { color: 'rgba(255,255,255,0.22)', way: 1 },
  { color: 'rgba(58,12,48,0.13)', way: -1 },
];
/** Smaller letters have no room for lit edges. */
const smallestLit = 20;

export function newPen(width: number, height: number): Pen {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  // Its pixels go to the graphics card each time a letter is added, so they'd better stay where the processor has them.
  const pen = canvas.getContext('2d', { willReadFrequently: true });
  if (!pen) throw new Error('This browser gives no canvas to draw letters on.');
  return pen;
}

let scratch: Pen | undefined;
const scratchPen = () => (scratch ??= newPen(1, 1));
