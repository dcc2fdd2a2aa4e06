/** Faces that show a picture by shares of it, from 0 to 1. Its transparent edge isn't in the texture: other pictures are there. */
import { mixes } from '../actions/interpolation.ts';
import type { Corner } from './quads.ts';
import type { Picture } from './texture.ts';

/** From where to where the whole picture would lie along an axis of the texture, with what stands over its box. */
function spanOf({ at, size, offset = [0, 0], scale }: Picture, axis: 0 | 1): readonly [start: number, end: number] {
  const start = at[axis] - offset[axis] * scale;
  return [Math.min(start, at[axis]), Math.max(start + size[axis] * scale, at[axis] + at[axis + 2]!)];
}
/** The pixel at a share of the picture. */
export function pixelAt(picture: Picture, axis: 0 | 1, share: number): number {
  const [start, end] = spanOf(picture, axis);
  return start + share * (end - start);
}
/** Whether there are such pixels in which others lie. */
export const isTrimmed = (picture: Picture): boolean =>
  ([0, 1] as const).some((axis) => {
    const [start, end] = spanOf(picture, axis);
    return end - start > picture.at[axis + 2]! + 1;
  });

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
