/** Coins and chests: what a player can win. */

import { INK } from './colours.ts';
import { GOLD } from './letters.ts';
import { bevel, glint, halo, rays, shadow } from './light.ts';
import { box, oval, type Point, ring, star } from './shapes.ts';
import { type Piece, solid } from './solid.ts';
import { at, each, ink, lin, path, rad, round2 as n, type Stop, type Svg, within } from './svg.ts';
import { gems } from './symbols/gems.ts';

export const METAL: readonly Stop[] = ['#fff6b8', '#ffc933', ['#f09a10', 0.6], '#a85406'];

/** One without its shell. */
export const pearl = (): Svg =>
  solid([{ d: oval(128, 128, 84), c: ['#ffffff', '#e6c0ec', '#7c54b4'], round: true, soft: 10 }]) + glint(98, 94, 34);

/** A coin seen from the front. */
export const coin = (cx: number, cy: number, r: number): Svg => {
  const scale = r / 108;
  return at(
    cx - 128 * scale,
    cy - 128 * scale,
    scale,
    ink(oval(128, 128, 108), 10, { filter: shadow(5, 4, 0.45) }),
    path(oval(128, 128, 108), { fill: lin(GOLD), filter: bevel(5, '#8a3c00') }),
    path(
      ring(128, 128, 40, 98)
        .map(([x, y]) => oval(x, y, 4))
        .join(''),
      { fill: '#a85406', opacity: 0.55 },
    ),
    path(oval(128, 128, 86), { fill: lin(['#d97a08', '#ffc62e', '#fff0a0']) }),
    path(oval(128, 128, 78), { fill: rad(['#ffe886', '#ffbe22', '#ee8d08'], [0.38, 0.3, 0.8]) }),
    path(star(128, 130, 5, 62, 28), { fill: '#b35504', stroke: '#b35504', 'stroke-width': 8, 'stroke-linejoin': 'round', opacity: 0.8 }),
    path(star(128, 126, 5, 60, 27), {
      fill: lin(['#fffde0', '#ffd84a', '#f5a012']),
      stroke: '#ffe680',
      'stroke-width': 5,
      'stroke-linejoin': 'round',
      filter: bevel(3, '#a04a00'),
    }),
    within(oval(128, 128, 104), path('M10 150L150 0H196L10 214z', { fill: '#fff', opacity: 0.28 })),
  );
};

const coinsInside: readonly Point[] = [
  [66, 104],
  [98, 92],
  [130, 86],
  [162, 94],
  [192, 106],
  [116, 108],
  [148, 110],
  [82, 114],
  [176, 116],
];

/** A treasure chest on a field of 256 × 256. */
export const chest = (open: boolean, wood: readonly Stop[] = ['#d9823a', '#a44d18', '#5e230b']): Svg => {
  const band = { fill: lin(METAL), stroke: INK, 'stroke-width': 4 };
  const strap = (x: number): Piece => ({ d: box(x, 122, 26, 90, 4), c: METAL, soft: 3, seam: 4 });
  const body: readonly Piece[] = [{ d: box(32, 116, 192, 100, 12), c: wood, soft: 6, seam: 6 }, strap(46), strap(184)];
  const lock =
    solid([{ d: box(104, 108, 48, 56, 12), c: METAL, soft: 4 }], { line: 8 }) +
    path('M128 122a9 9 0 0 1 5 16l3 14h-16l3 -14a9 9 0 0 1 5 -16z', { fill: '#4a1b08' });
  if (!open)
    return (
      solid([{ d: 'M28 126C26 70 60 48 128 48C196 48 230 70 228 126z', c: wood, soft: 6 }, ...body]) +
      path(box(28, 112, 200, 18, 6), band) +
      path('M58 112C58 82 70 62 84 54L108 51C94 62 84 84 84 112z', band) +
      path('M198 112C198 82 186 62 172 54L148 51C162 62 172 84 172 112z', band) +
      lock
    );
  return (
    halo(128, 92, 124, '#ffe46a', 0.9, 76) +
    solid([{ d: 'M34 78C36 30 66 14 128 14C190 14 220 30 222 78L214 96L42 96z', c: ['#7a3512', '#4a1b08', '#2c0d05'], soft: 6 }, ...body]) +
    path('M40 116C60 84 92 76 128 76C168 76 198 88 216 116z', { fill: '#ffb81f', stroke: INK, 'stroke-width': 5 }) +
    coinsInside.map(([x, y]) => coin(x, y, 20)).join('') +
    path(box(32, 116, 192, 18, 6), band) +
    lock
  );
};

/** A coin that lies. */
export const lying = (x: number, y: number, r: number): Svg => {
  const ry = r * 0.46;
  const thick = r * 0.3;
  return (
    path(`M${n(x - r)} ${n(y)}v${n(thick)}a${n(r)} ${n(ry)} 0 0 0 ${n(2 * r)} 0v${n(-thick)}z`, {
      fill: lin(['#8a3c00', '#ffcf3f', '#fff0a0', '#e08a10', '#7a3200'], [0, 0, 1, 0]),
      stroke: INK,
      'stroke-width': 3.5,
      'stroke-linejoin': 'round',
    }) +
    path(oval(x, y, r, ry), { fill: lin(['#fff6b0', '#ffc82a', '#f09a10']), stroke: INK, 'stroke-width': 2.5 }) +
    path(oval(x, y, r * 0.76, ry * 0.76), { fill: lin(['#f5a818', '#ffe27a']), stroke: '#c47208', 'stroke-width': 1.5 }) +
    path(oval(x - r * 0.24, y - ry * 0.3, r * 0.34, ry * 0.24), { fill: '#fff', opacity: 0.75 })
  );
};
type Stack = readonly [x: number, y: number, r: number, coins: number];
const stack = ([x, y, r, coins]: Stack): Svg => each(coins, (i) => lying(x + (((i * 7) % 3) - 1) * 1.6, y - i * r * 0.3, r));
const stacks = (...list: readonly Stack[]) => list.map(stack).join('');

/** Six heaps, each worth more than the last, on a field of 256 × 200. */
export const heaps: readonly (() => Svg)[] = [
  () => stacks([90, 96, 62, 1], [166, 124, 62, 1]) + glint(190, 140, 18),
  () => stacks([86, 132, 38, 3], [164, 132, 38, 5], [124, 156, 38, 1]) + glint(182, 102, 16),
  () =>
    stacks([76, 138, 32, 5], [182, 138, 32, 4], [128, 146, 34, 8], [92, 168, 32, 2], [166, 168, 32, 2]) +
    glint(176, 86, 16) +
    glint(72, 96, 11),
  () =>
    stacks(
      [64, 130, 30, 8],
      [128, 126, 32, 12],
      [194, 130, 30, 7],
      [46, 156, 30, 3],
      [98, 156, 32, 6],
      [162, 156, 32, 5],
      [212, 158, 30, 2],
      [128, 174, 30, 2],
    ) +
    glint(176, 74, 16) +
    glint(72, 96, 11),
  () => hoard(''),
  () =>
    rays(128, 90, 128, 16, '#fff0a0', 0.6) +
    hoard(at(6, 118, 0.28, gems.ruby()) + at(178, 122, 0.27, gems.sapphire()) + at(96, 140, 0.23, gems.emerald())),
].map((heap, i) => () => halo(128, 110, 128, '#ffd84a', 0.41 + i * 0.06, 92) + heap());

const hoard = (jewels: Svg): Svg =>
  stacks([34, 144, 26, 5], [222, 144, 26, 6]) +
  at(38, -8, 0.7, chest(true)) +
  stacks([64, 168, 26, 2], [194, 170, 26, 2], [128, 176, 26, 1]) +
  jewels +
  glint(70, 40, 16) +
  glint(190, 56, 13);
