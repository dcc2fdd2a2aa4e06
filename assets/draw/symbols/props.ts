/** What features put on the reels and before them. */

import { COLOURS, darker, INK, lighter } from '../colours.ts';
import { GOLD, label } from '../letters.ts';
import { halo } from '../light.ts';
import { box, oval, ring, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, group, ink, lin, line, path, rad, type Svg, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';

/** The left leaf of a door, on the left half of a field of 256 × 256. */
export const doorLeaf = (): Svg =>
  solid(
    [
      { d: box(4, 4, 122, 248, 12), c: METAL, soft: 4 },
      { d: 'M20 236V108Q22 30 118 22V236z', c: ['#ff8aa8', '#d8245c', '#6a0840'], soft: 5, seam: 5 },
      { d: star(66, 116, 4, 30, 11), c: METAL, soft: 2, seam: 4 },
      { d: box(20, 190, 98, 14, 3), c: METAL, soft: 2, seam: 4 },
      { d: oval(102, 156, 11), c: METAL, round: true, soft: 2, seam: 5 },
    ],
    { line: 8, drop: false },
  );
export const door = (): Svg => doorLeaf() + group({ transform: 'translate(256 0) scale(-1 1)' }, doorLeaf());

/** A wheel of eight sectors, the first one at the top, on a field of 400 × 400. */
export function wheel(): Svg {
  const hues = [COLOURS.red, COLOURS.blue, COLOURS.green, COLOURS.purple];
  const [[x1, y1], [x2, y2]] = ring(200, 200, 8, 176, -112.5) as [[number, number], [number, number]];
  const sector = (i: number) =>
    path(`M200 200L${x1} ${y1}A176 176 0 0 1 ${x2} ${y2}z`, { fill: lin(hues[i % 4]!.slice(1)), stroke: '#ffe08a', 'stroke-width': 4 });
  const bulbs = ring(200, 200, 24, 184).map(([x, y]) => oval(x, y, 5));
  return (
    solid([{ d: oval(200, 200, 195), c: METAL }], { line: 10, drop: false }) +
    each(8, (i) => turn(45 * i, 200, 200, sector(i))) +
    line(oval(200, 200, 174), INK, 5) +
    path(bulbs.join(''), { fill: '#fffbe0', stroke: '#a04a00', 'stroke-width': 2 }) +
    solid([
      { d: oval(200, 200, 40), c: METAL, round: true },
      { d: star(200, 202, 5, 28, 13), c: COLOURS.red.slice(0, 3), soft: 2, seam: 4 },
    ])
  );
}
/** White, to be tinted: one sector of a wheel, pointing down, on a field of 128 × 256. */
export const wedge = (): Svg => path('M0 0H128L64 256z', { fill: lin(['#ffffff', '#d8d0e0', '#70608a']) });
/** Between two sectors, on a field of 10 × 270. */
export const spoke = (): Svg => path(box(2, 0, 6, 270), { fill: '#ffe08a', stroke: '#8a4206', 'stroke-width': 2 });
/** What stands still while a wheel turns, on a field of 600 × 600. */
export const wheelRim = (): Svg =>
  line(oval(300, 300, 274), INK, 50) +
  path(oval(300, 300, 274), { fill: 'none', stroke: lin(METAL), 'stroke-width': 38 }) +
  path(
    ring(300, 300, 30, 274)
      .map(([x, y]) => oval(x, y, 8))
      .join(''),
    { fill: '#fffbe0', stroke: '#a04a00', 'stroke-width': 3 },
  ) +
  solid([
    { d: oval(300, 300, 62), c: METAL, round: true },
    { d: star(300, 303, 5, 44, 20), c: COLOURS.red.slice(0, 3), soft: 2, seam: 4 },
  ]);
/** Points down, on a field of 64 × 72. */
export const pointer = (): Svg => solid([{ d: 'M6 14Q32 -2 58 14L32 68z', c: METAL, soft: 3 }], { line: 8 });

/** The place of a coin that has not come yet. */
export const socket = (width: number, height: number, [light, dark]: readonly [string, string]): Svg =>
  ink(box(-4, -1, width + 8, height + 2, 4)) +
  path(box(0, 3, width, height - 6, 10), { fill: rad([darker(light, 0.25), darker(dark, 0.45)], [0.5, 0.5, 0.75]) }) +
  line(box(1, 4, width - 2, height - 8, 9), lighter(light, 0.25), 2, { opacity: 0.6 });

/** The title of a great win, on a field of 900 × 300. */
export const fanfare = (words: string, rim: readonly [string, string]): Svg =>
  halo(450, 150, 450, '#ffffff', 0.5, 150) +
  label(words, 450, 128, 220, { fill: GOLD, max: 800, lineWidth: 30, arc: 1300, rim: ['#ffffff', ...rim] });
