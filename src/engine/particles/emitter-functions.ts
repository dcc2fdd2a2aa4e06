import type { Vector2D } from '../nodes/values.ts';
import type { LayerSettings } from './records.ts';

/** From 0 up to 1, which is left out. */
export type Random = () => number;

/** The same seed gives the same numbers. */
export function seeded(seed: number): Random {
  const state = Int32Array.of(seed);
  return () => {
    state[0]! += 0x9e3779b9;
    let mixed = Math.imul(state[0]! ^ (state[0]! >>> 16), 0x21f0aaad);
    mixed = Math.imul(mixed ^ (mixed >>> 15), 0x735a2d97);
    return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32;
  };
}

/** Where a new particle begins, counted from the emitter. The position variance comes on top. */
type EmitterFunction = (parameters: LayerSettings['emitterFunctionParameters'], random: Random) => Vector2D;

const middle = { x: 0, y: 0 };

/** Files hold the places in this table. */
export const FUNCTIONS = {
  box: () => middle,
  circle({ circleEmitterRadius: radius }, random) {
    const angle = 2 * Math.PI * random();
    return { x: radius * Math.cos(angle), y: radius * Math.sin(angle) };
  },
  /** On the lines of a grid and on its border, evenly by their length. */
  grid({ gridEmitterSize: { width, height }, gridColumnCount: columns, gridRowCount: rows }, random) {
    const onLine = (inner: number, length: number) => (Math.floor(random() * (inner + 2)) * length) / (inner + 1) - length / 2;
    const along = (length: number) => length * random() - length / 2;
    const horizontal = width * (rows + 2);
    if (random() < horizontal / (horizontal + height * (columns + 2))) return { y: onLine(rows, height), x: along(width) };
    return { x: onLine(columns, width), y: along(height) };
  },
} satisfies Record<string, EmitterFunction>;

const byIndex: readonly EmitterFunction[] = Object.values(FUNCTIONS);
export const emitterFunctionAt = (index: number): EmitterFunction => byIndex[index] ?? FUNCTIONS.box;
