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
  readonly #blur: number;
  readonly #drop: number;

  constructor(
    readonly style: TextStyle,
    readonly size: number,
  ) {
    const { font, outline, rim, shadow } = style;
    this.#font = `${size}px ${font.map((name) => `"${name}"`).join(', ')}, sans-serif`;
    this.#fat = Math.max(outline?.width ?? 0, rim?.width ?? 0) * size;
    this.#blur = (shadow?.blur ?? 0) * size;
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
    const reach = under ? this.#fat / 2 + this.#blur * 2 : 0;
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
      castShadow(pen, shadow.color, this.#blur, this.#drop);
      stroke(pen, text, -away, this.#fat, '#000');
      castShadow(pen, 'transparent', 0, 0);
    }
    if (rim) stroke(pen, text, 0, rim.width * this.size, rim.color);
    if (outline) stroke(pen, text, 0, outline.width * this.size, outline.color);
  }

  drawFace(pen: Pen, text: string): void {
    const { face, lit } = this.style;
    this.#take(pen).fillStyle = typeof face === 'string' ? face : this.#gradient(pen, face);
    pen.fillText(text, 0, 0);
    if (!lit || this.size < smallestLit) return;
    const depth = this.size * 0.035;
    this.#drawEdge(pen, text, depth, '#fff', 0.8);
    this.#drawEdge(pen, text, -depth, '#3a0c30', 0.45);
  }

  /** What remains of the letters when they are cut out again `depth` lower: light on their upper edges. Below 0, shade on the lower ones. */
  #drawEdge(pen: Pen, text: string, depth: number, color: string, alpha: number): void {
    const side = this.size;
    const width = Math.ceil(this.width(text)) + 2 * side;
    const height = 3 * side;
    const scratch = scratchPen(width, height);
    this.#take(scratch).fillStyle = color;
    scratch.clearRect(0, 0, width, height);
    scratch.fillText(text, side, 2 * side);
    scratch.globalCompositeOperation = 'destination-out';
    castShadow(scratch, '#000', Math.abs(depth) * 0.7, depth);
    scratch.fillText(text, side - away, 2 * side);
    castShadow(scratch, 'transparent', 0, 0);
    scratch.globalCompositeOperation = 'source-over';
    pen.globalAlpha = alpha;
    pen.drawImage(scratch.canvas, 0, 0, width, height, -side, -2 * side, width, height);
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
const hasScreen = typeof document !== 'undefined';

/** Smaller letters have no room for lit edges. */
const smallestLit = 20;

/** A shadow alone is had by drawing the letters this far to the left of it. */
const away = 10_000;

function castShadow(pen: Pen, color: string, blur: number, y: number): void {
  const scale = pen.getTransform().a; // which shadows don't follow by themselves
  pen.shadowColor = color;
  pen.shadowBlur = blur * 2 * scale;
  pen.shadowOffsetX = away * scale;
  pen.shadowOffsetY = y * scale;
}

function stroke(pen: Pen, text: string, x: number, width: number, color: string): void {
  pen.fillStyle = pen.strokeStyle = color;
  pen.lineWidth = width;
  if (width > 0) pen.strokeText(text, x, 0);
  pen.fillText(text, x, 0);
}

export function newPen(width: number, height: number): Pen {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  // Its pixels go to the graphics card each time a letter is added, so they'd better stay where the processor has them.
  const pen = canvas.getContext('2d', { willReadFrequently: true });
  if (!pen) throw new Error('This browser gives no canvas to draw letters on.');
  return pen;
}

let scratch: Pen | undefined;
function scratchPen(width = 0, height = 0): Pen {
  scratch ??= newPen(512, 256);
  const { canvas } = scratch;
  if (canvas.width < width) canvas.width = width;
  if (canvas.height < height) canvas.height = height;
  return scratch;
}
