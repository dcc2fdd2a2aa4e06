/** Faces that show a picture by shares of it, from 0 to 1. Its transparent edge isn't in the texture: other pictures are there. */
import { mixes } from '../actions/interpolation.ts';
import type { Corner } from './quads.ts';
import type { Picture } from './texture.ts';

/** The pixel of the texture in which a share of the picture would lie. */
export const pixelAt = ({ at, size, offset = [0, 0], scale }: Picture, axis: 0 | 1, share: number): number =>
  at[axis] + (share * size[axis] - offset[axis]) * scale;

/** Whether a face may reach beyond what the texture has of the picture. */
export const isTrimmed = (picture: Picture): boolean =>
  ([0, 1] as const).some((axis) => {
    const [start, end] = [picture.at[axis], picture.at[axis] + picture.at[axis + 2]!];
    return pixelAt(picture, axis, 0) < start - 0.5 || pixelAt(picture, axis, 1) > end + 0.5;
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
