/** Outlines for `path`. */

import { round2 as n } from './svg.ts';

export type Point = readonly [x: number, y: number];

export function box(x: number, y: number, width: number, height: number, corner = 0): string {
  const r = Math.min(corner, width / 2, height / 2);
  if (!r) return `M${n(x)} ${n(y)}h${n(width)}v${n(height)}h${n(-width)}z`;
  const arc = (dx: number, dy: number) => `a${n(r)} ${n(r)} 0 0 1 ${n(dx)} ${n(dy)}`;
  const [across, down] = [width - 2 * r, height - 2 * r];
  return `M${n(x + r)} ${n(y)}h${n(across)}${arc(r, r)}v${n(down)}${arc(-r, r)}h${n(-across)}${arc(-r, -r)}v${n(-down)}${arc(r, -r)}z`;
}

export const oval = (cx: number, cy: number, rx: number, ry = rx) =>
  `M${n(cx - rx)} ${n(cy)}a${n(rx)} ${n(ry)} 0 1 1 ${n(2 * rx)} 0a${n(rx)} ${n(ry)} 0 1 1 ${n(-2 * rx)} 0z`;

export const poly = (points: readonly Point[]) => `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}z`;

/** Points on a circle, the first one at the top. */
export const ring = (cx: number, cy: number, count: number, r: number, start = -90): Point[] =>
  Array.from({ length: count }, (_, i) => {
    const angle = ((start + (360 * i) / count) * Math.PI) / 180;
    return [cx + r * Math.cos(angle), cy + r * Math.sin(angle)];
  });

export function star(cx: number, cy: number, points: number, outer: number, inner: number, start = -90): string {
  const valleys = ring(cx, cy, points, inner, start + 180 / points);
  return poly(ring(cx, cy, points, outer, start).flatMap((tip, i) => [tip, valleys[i]!]));
}
