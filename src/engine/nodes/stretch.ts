import type { Size, Vector2D } from './values.ts';

/** `fit` shows all of a thing and leaves room; `pan` fills the box and stands over it; `none` keeps its size, and `fill` not its shape. */
export const stretchModes = ['none', 'fill', 'fit', 'pan'] as const;
export type StretchMode = (typeof stretchModes)[number];
export const stretchDirections = ['both', 'downOnly', 'upOnly'] as const;
export type StretchDirection = (typeof stretchDirections)[number];

export function calculateScale(mode: StretchMode, direction: StretchDirection, target: Size, source: Size): Vector2D {
  if (mode === 'none') return { x: 1, y: 1 };
  const limited = (scale: number) => (direction === 'downOnly' ? Math.min(1, scale) : direction === 'upOnly' ? Math.max(1, scale) : scale);
  const [x, y] = [limited(target.width / source.width), limited(target.height / source.height)];
  if (mode === 'fill') return { x, y };
  const both = mode === 'fit' ? Math.min(x, y) : Math.max(x, y);
  return { x: both, y: both };
}
