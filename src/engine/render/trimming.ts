/** For faces that show a picture by shares of it. Its transparent edge isn't in the texture: other pictures are there. */

import { mixes } from '../actions/interpolation.ts';
import type { Corner } from './quads.ts';
import type { Picture } from './texture.ts';

/** Where the picture would lie in its texture with that edge, and with what stands over its box. */
export function wholeOf({ at, size, offset = [0, 0], scale }: Picture): Picture['at'] {
  const along = (axis: 0 | 1) => {
    const box = at[axis] - offset[axis] * scale;
    const start = Math.min(box, at[axis]);
    return [start, Math.max(box + size[axis] * scale, at[axis] + at[axis + 2]!) - start] as const;
  };
  const [[x, width], [y, height]] = [along(0), along(1)];
  return [x, y, width, height];
}
export const isTrimmed = ({ at }: Picture, whole: Picture['at']): boolean => whole[2] > at[2] + 1 || whole[3] > at[3] + 1;

/** Cuts off what reaches beyond, and answers the triangles that are left, each with its last corner twice. */
export function trimmed<C extends Corner>(triangle: readonly C[], { at: [left, top, width, height] }: Picture): C[][] {
  const edges = [
    ['u', left, 1],
    ['u', left + width, -1],
    ['v', top, 1],
    ['v', top + height, -1],
  ] as const;
  let corners = triangle;
  for (const [axis, edge, side] of edges)
    corners = corners.flatMap((corner, i) => {
      const before = corners.at(i - 1)!;
      const [from, to] = [side * (before[axis] - edge), side * (corner[axis] - edge)];
      const crossing: C[] = from * to < 0 ? [mixes.VECTOR_2D(before, corner, from / (from - to))] : [];
      return to >= 0 ? [...crossing, corner] : crossing;
    });
  return corners.slice(2).map((corner, i) => [corners[0]!, corners[i + 1]!, corner, corner]);
}
