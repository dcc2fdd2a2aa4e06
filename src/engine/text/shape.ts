import { clamp } from '../../runtime/numbers.ts';
import type { Outline } from './font-file.ts';
import { CURVE, MOVE } from './font-outlines.ts';

/** The pixels of a letter. The pen stands `left` pixels from the left edge, on a line `top` pixels below the upper one. */
export interface Shape {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** How much of each pixel the letter covers, from 0 to 1. */
  readonly cover: Float32Array;
  /** How far each pixel is from the letter's edge, up to `reach`. */
  readonly away: Float32Array;
}

/** `scale`: pixels for one unit of the font. `reach`: pixels around the letter that will be needed, and `drop` more below it. */
export function shapeOf({ path }: Outline, scale: number, reach: number, drop: number): Shape {
  const lines = linesOf(path, scale);
  let [minX, minY, maxX, maxY] = [Infinity, Infinity, -Infinity, -Infinity];
  for (let i = 0; i < lines.length; i += 2) {
    minX = Math.min(minX, lines[i]!);
    maxX = Math.max(maxX, lines[i]!);
    minY = Math.min(minY, lines[i + 1]!);
    maxY = Math.max(maxY, lines[i + 1]!);
  }
  const [left, top] = [Math.ceil(reach - minX) + 1, Math.ceil(reach - minY) + 1];
  const [width, height] = [Math.ceil(maxX + reach) + left + 1, Math.ceil(maxY + reach) + top + drop + 1];
  const cover = new Float32Array(width * height + 1);
  const away = new Float32Array(reach > 0 ? width * height : 0).fill((reach + 1) ** 2);
  for (let i = 0; i < lines.length; i += 4) {
    const [x0, y0, x1, y1] = [lines[i]! + left, lines[i + 1]! + top, lines[i + 2]! + left, lines[i + 3]! + top];
    fill(cover, width, x0, y0, x1, y1);
    if (reach > 0) measure(away, width, x0, y0, x1, y1, reach + 1);
  }
  let sum = 0;
  for (let i = 0; i < cover.length; i++) cover[i] = Math.min(1, Math.abs((sum += cover[i]!)));
  for (let i = 0; i < away.length; i++) away[i] = Math.sqrt(away[i]!);
  return { left, top, width, height, cover, away };
}

/** A word that the device has written. The pen stands `left` and `top` pixels inside. */
export interface DrawnWord {
  readonly advance: number;
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** How much of each pixel it covers, from 0 to 1. */
  readonly cover: Float32Array;
}

export function shapeOfWord(word: DrawnWord, reach: number, drop: number): Shape {
  const edge = Math.ceil(reach) + 1;
  const [width, height] = [word.width + 2 * edge, word.height + 2 * edge + drop];
  const cover = new Float32Array(width * height);
  const away = new Float32Array(reach > 0 ? width * height : 0).fill((reach + 1) ** 2);
  for (let y = 0; y < word.height; y++) cover.set(word.cover.subarray(y * word.width, (y + 1) * word.width), (y + edge) * width + edge);
  for (let at = 0; reach > 0 && at < cover.length; at++) {
    const isEdge = cover[at]! > 0.5 && [at - 1, at + 1, at - width, at + width].some((beside) => cover[beside]! <= 0.5);
    const [x, y] = [(at % width) + 0.5, Math.floor(at / width) + 0.5];
    if (isEdge) measure(away, width, x, y, x, y, reach + 1);
  }
  for (let i = 0; i < away.length; i++) away[i] = Math.sqrt(away[i]!);
  return { left: word.left + edge, top: word.top + edge, width, height, cover, away };
}

/** The outline as straight lines: x and y of both ends. */
function linesOf(path: ArrayLike<number>, scale: number): number[] {
  const lines: number[] = [];
  let [x, y, startX, startY] = [0, 0, 0, 0];
  const line = (toX: number, toY: number) => {
    lines.push(x, y, toX, toY);
    [x, y] = [toX, toY];
  };
  for (let i = 0; i < path.length;) {
    const kind = path[i++]!;
    const [nextX, nextY] = [x + path[i++]! * scale, y + path[i++]! * scale];
    if (kind === MOVE) {
      if (i > 3) line(startX, startY);
      [x, y, startX, startY] = [nextX, nextY, nextX, nextY];
    } else if (kind === CURVE) {
      const [fromX, fromY] = [x, y];
      const [endX, endY] = [nextX + path[i++]! * scale, nextY + path[i++]! * scale];
      const parts = Math.ceil(Math.sqrt(Math.hypot(fromX - 2 * nextX + endX, fromY - 2 * nextY + endY)) * 1.1) || 1;
      for (let part = 1; part <= parts; part++) {
        const [b, a] = [part / parts, 1 - part / parts];
        line(a * a * fromX + 2 * a * b * nextX + b * b * endX, a * a * fromY + 2 * a * b * nextY + b * b * endY);
      }
    } else line(nextX, nextY);
  }
  line(startX, startY);
  return lines;
}

/**
 * Adds what lies to the right of a line, written as the change from each pixel to the next. The lines of an outline go
 * round it, so what lies outside comes to nothing.
 */
function fill(cover: Float32Array, width: number, x0: number, y0: number, x1: number, y1: number): void {
  const slope = (x1 - x0) / (y1 - y0);
  const [top, bottom] = [Math.min(y0, y1), Math.max(y0, y1)];
  for (let row = Math.floor(top); row < bottom; row++) {
    const [from, to] = [Math.max(top, row), Math.min(bottom, row + 1)];
    const [a, b] = [x0 + (from - y0) * slope, x0 + (to - y0) * slope];
    const [low, high] = [Math.min(a, b), Math.max(a, b)];
    const height = y0 < y1 ? to - from : from - to;
    for (let column = Math.floor(low), before = 0; before < 1; column++) {
      const part = column >= high ? 1 : rightOf(low, high, column + 1) - rightOf(low, high, column);
      cover[row * width + column]! += height * (part - before);
      before = part;
    }
  }
}

/** Up to `x`, how much lies to the right of a line that runs evenly from `low` to `high` on its way through a row. */
const rightOf = (low: number, high: number, x: number) =>
  x <= low ? 0 : x < high ? (x - low) ** 2 / (2 * (high - low)) : x - (low + high) / 2;

/** Keeps the squared distance of pixels that are nearer to this line than to those before it. */
function measure(away: Float32Array, width: number, x0: number, y0: number, x1: number, y1: number, reach: number): void {
  const [dx, dy] = [x1 - x0, y1 - y0];
  const length = dx * dx + dy * dy || 1;
  const last = away.length / width - 1;
  const [left, right] = [Math.max(0, Math.floor(Math.min(x0, x1) - reach)), Math.min(width - 1, Math.ceil(Math.max(x0, x1) + reach))];
  const [top, bottom] = [Math.max(0, Math.floor(Math.min(y0, y1) - reach)), Math.min(last, Math.ceil(Math.max(y0, y1) + reach))];
  for (let row = top; row <= bottom; row++)
    for (let column = left; column <= right; column++) {
      const [x, y] = [column + 0.5 - x0, row + 0.5 - y0];
      const along = clamp((x * dx + y * dy) / length, 0, 1);
      const distance = (x - along * dx) ** 2 + (y - along * dy) ** 2;
      const at = row * width + column;
      if (distance < away[at]!) away[at] = distance;
    }
}
