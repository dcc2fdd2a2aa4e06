import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import { drawing, type Drawings } from '../../../assets/package.ts';

export const beam = (width: number, height: number): Svg =>
  solid([{ d: box(8, 8, width - 16, height - 16, height * 0.24), c: ['#f0c078', '#a8642a', '#5c2c10'] }], { line: 10 });

/** The picture `shelf`, of any length, for things that would hang in the air without it. */
export const onShelves: Drawings = { shelf: drawing(980, 34, () => beam(980, 34), { over: 12, maxScale: 1.5, slice: [40, 0, 40, 0] }) };
