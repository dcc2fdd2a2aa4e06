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
    // On a sheet of its own first, since its parts overlap and shadows let the ground shine through.
    if (shadow)
      this.#aside(pen, text, shadow.opacity, this.#drop, (aside) => {
        stroke(aside, text, this.#fat, shadow.color);
        this.#fadeEnds(aside, this.width(text));
      });
    this.#take(pen);
    if (rim) stroke(pen, text, rim.width * this.size, rim.color);
    if (outline) stroke(pen, text, outline.width * this.size, outline.color);
  }

  /** Shadows of neighbours overlap as far as their outlines do. Each fades there, so that both together are as dark as one. */
  #fadeEnds(pen: Pen, width: number): void {
    const overlap = this.#fat / 2;
    if (overlap === 0 || width <= this.#fat) return;
    const fade = pen.createLinearGradient(-overlap, 0, width + overlap, 0);
    const end = this.#fat / (width + this.#fat);
    for (const [at, alpha] of [[0, 0], [end, 1], [1 - end, 1], [1, 0]] as const) fade.addColorStop(at, `rgba(0,0,0,${alpha})`); // prettier-ignore
    pen.globalCompositeOperation = 'destination-in';
    pen.fillStyle = fade;
    pen.fillRect(-overlap - this.size, -3 * this.size, width + 2 * this.size + 2 * overlap, 6 * this.size);
    pen.globalCompositeOperation = 'source-over';
  }

  drawFace(pen: Pen, text: string): void {
    const { face, lit } = this.style;
    this.#take(pen).fillStyle = typeof face === 'string' ? face : this.#gradient(pen, face);
    pen.fillText(text, 0, 0);
    if (!lit || this.size < smallestLit) return;
    this.#drawEdges(pen, text, this.size * 0.035, '#fff', 0.8);
    this.#drawEdges(pen, text, this.size * -0.035, '#3a0c30', 0.45);
  }

  /** What remains of the letters when they are cut out again a little lower: light on their upper edges. Below 0, shade on the lower ones. */
  #drawEdges(pen: Pen, text: string, depth: number, color: string, opacity: number): void {
    this.#aside(pen, text, opacity, 0, (aside) => {
      aside.fillStyle = color;
      aside.fillText(text, 0, 0);
      aside.globalCompositeOperation = 'destination-out';
      aside.globalAlpha = 0.5;
      for (const part of [0.4, 0.8, 1.2, 1.6]) aside.fillText(text, 0, depth * part);
      aside.globalAlpha = 1;
      aside.globalCompositeOperation = 'source-over';
    });
  }

  /** Draws on a sheet of its own, and puts that onto the picture. */
  #aside(pen: Pen, text: string, opacity: number, y: number, draw: (aside: Pen) => void): void {
    const { left, top, right, bottom } = this.extent(text, true);
    const [width, height] = [left + right, top + bottom];
    const aside = scratchPen();
    // No larger than needed, since all of it is copied. The new size also empties it.
    [aside.canvas.width, aside.canvas.height] = [width, height];
    aside.translate(left, top);
    draw(this.#take(aside));
    pen.globalAlpha = opacity;
    pen.drawImage(aside.canvas, -left, y - top);
    pen.globalAlpha = 1;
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

/** Smaller letters have no room for lit edges. */
const smallestLit = 20;

function stroke(pen: Pen, text: string, width: number, color: string): void {
  pen.fillStyle = pen.strokeStyle = color;
  pen.lineWidth = width;
  if (width > 0) pen.strokeText(text, 0, 0);
  pen.fillText(text, 0, 0);
}

export function newPen(width: number, height: number): Pen {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  // Its pixels go to the graphics card each time a letter is added, so they'd better stay where the processor has them.
  const pen = canvas.getContext('2d', { willReadFrequently: true });
  if (!pen) throw new Error('This browser gives no canvas to draw letters on.');
  return pen;
}

let scratch: Pen | undefined;
const scratchPen = () => (scratch ??= newPen(1, 1));
