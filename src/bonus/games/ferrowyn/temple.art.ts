/** A temple in a thunderstorm: the lion that guards it, its drum, and what the drum wakes. */

import { background } from '../../../../assets/draw/background.ts';
import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo, rays } from '../../../../assets/draw/light.ts';
import { box, oval, poly, ring, star } from '../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, rad, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import type { Theme } from '../../../../assets/draw/theme.ts';
import { heaps, METAL } from '../../../../assets/draw/treasure.ts';

const storm: Theme = {
  scenery: 'pagoda',
  seed: 4,
  night: 0.72,
  sky: ['#160a3c', '#3c1c84', '#8c3cb4', '#f08c6c'],
  far: '#3c2880',
  mid: '#281860',
  near: '#140a3c',
  light: '#ffd878',
  accent: '#ff4a3c',
  glow: '#b88cff',
  frame: METAL as unknown as Theme['frame'],
  panel: ['#5a2c90', '#2a1058'],
  reel: ['#fff9ec', '#f3dcc4'],
};
const festival: Theme = {
  ...storm,
  night: 0.5,
  sky: ['#5c0a34', '#b41c3c', '#ff7a2c', '#ffe08a'],
  light: '#fff0a0',
  glow: '#ffd24a',
  panel: ['#b42c3c', '#5c0a2c'],
};

const bolt = (x: number, y: number, scale: number): Svg =>
  at(
    x,
    y,
    scale,
    halo(30, 90, 150, '#c8b0ff', 0.7),
    path('M40 0L0 92H30L6 190L84 66H50L76 0z', { fill: lin(['#ffffff', '#fff0a0', '#ffc83c']), stroke: '#fff', 'stroke-width': 3 }),
  );

/** Tablets cut an eighth off either side of the lying one, and long phones a tenth of the upright one. */
export const temple = (width: number, height: number): Svg => {
  const [left, right, y, size] = width > height ? [0.25, 0.68, 0.12, 1.1] : [0.13, 0.8, 0.025, 0.8]; // upright above the jackpot
  return background(storm, width, height) + bolt(width * left, height * y, size) + bolt(width * right, height * (y + 0.02), size * 0.75);
};
export const temples = {
  storm: temple,
  festival: (width: number, height: number): Svg =>
    background(festival, width, height) + rays(width / 2, height * 0.4, Math.max(width, height) * 0.7, 24, '#fff4b0', 0.3),
};

const red = ['#ff9a6c', '#f2382c', '#a80c24'];
const gold = ['#fff3a0', '#ffc42c', '#d87808'];
const teal = ['#a0fff0', '#14b4a8', '#066870'];
const cream = ['#ffffff', '#fff0d0', '#e8c090'];

const eye = (x: number): Svg =>
  path(oval(x, 150, 32, 36), { fill: '#fff', stroke: INK, 'stroke-width': 7 }) +
  path(oval(x + (x < 230 ? 6 : -6), 156, 19, 22), { fill: rad(['#a0ffa8', '#18a850', '#06502c'], [0.4, 0.3, 0.8]) }) +
  path(oval(x + (x < 230 ? 6 : -6), 157, 9, 13), { fill: INK }) +
  path(oval(x - 5, 143, 7), { fill: '#fff' });

/** On a field of 460 × 400. */
export function lion(isRoaring: boolean): Svg {
  const flames = (count: number, outer: number, inner: number, c: readonly string[], start: number): Piece => ({
    d: star(230, 196, count, outer, inner, start),
    c,
    seam: 7,
    soft: 6,
  });
  const jaw = isRoaring ? 96 : 30;
  const mouth: Piece[] = isRoaring
    ? [
        {
          d: `M150 246Q230 214 310 246Q320 ${256 + jaw} 230 ${274 + jaw}Q140 ${256 + jaw} 150 246z`,
          c: ['#5c0a24', '#8c1030', '#3c0418'],
          seam: 8,
          high: 0,
        },
      ]
    : [];
  const fang = (x: number, y: number, down: number) =>
    path(`M${x - 10} ${y}L${x} ${y + down}L${x + 10} ${y}z`, { fill: '#fff', stroke: INK, 'stroke-width': 4 });
  const brow = (side: 1 | -1) => ({
    d: `M${230 + side * 18} 118Q${230 + side * 60} 70 ${230 + side * 112} 96Q${230 + side * 122} 112 ${230 + side * 104} 124Q${230 + side * 60} 104 ${230 + side * 26} 136z`,
    c: teal,
    seam: 7,
  });
  return (
    solid(
      [
        flames(18, 196, 150, red, -90),
        flames(14, 162, 122, gold, -77),
        { d: oval(126, 84, 34, 40) + oval(334, 84, 34, 40), c: red, seam: 7 },
        { d: oval(230, 186, 116, 108), c: gold, round: [0.5, 0.3, 0.75], seam: 8, soft: 8 },
        ...mouth,
        { d: oval(184, 232, 58, 40) + oval(276, 232, 58, 40), c: cream, round: true, seam: 6 },
        { d: 'M196 192Q230 176 264 192Q262 224 230 232Q198 224 196 192z', c: red, seam: 6 },
        brow(1),
        brow(-1),
        { d: poly([[230, 26], [258, 62], [230, 104], [202, 62]]), c: teal, seam: 7 }, // prettier-ignore
      ],
      { line: 15 },
    ) +
    eye(182) +
    eye(278) +
    [150, 170, 290, 310].map((x) => path(oval(x, 236, 4), { fill: '#b06c3c' })).join('') +
    (isRoaring
      ? path(oval(230, 262 + jaw * 0.7, 46, 26), { fill: lin(['#ff9ca8', '#f04868']), stroke: INK, 'stroke-width': 4 }) +
        fang(176, 262, 34) +
        fang(284, 262, 34) +
        fang(196, 268 + jaw, -24) +
        fang(264, 268 + jaw, -24)
      : line('M168 268Q200 290 230 270Q260 290 292 268', INK, 7) + fang(188, 276, 18) + fang(272, 276, 18)) +
    glint(246, 46, 18)
  );
}

/** The head of the drum, seen from above: 380 × 380. */
export const drum = (isGolden = false): Svg => {
  const [rim, skin] = isGolden ? [METAL, ['#fffbe0', '#ffe48c', '#f0a830']] : [red, ['#fffaf0', '#f8e2bc', '#d8a868']];
  return (
    solid(
      [
        { d: oval(190, 200, 182, 172), c: rim, soft: 9 },
        { d: oval(190, 186, 148, 140), c: skin, round: [0.42, 0.34, 0.75], seam: 9 },
      ],
      { line: 14 },
    ) +
    ring(190, 196, 20, 166)
      .map(([x, y]) =>
        path(oval(x, 200 + (y - 196) * 0.95, 9), {
          fill: rad(['#fffbe0', '#ffc42c', '#a85c08'], [0.36, 0.3, 0.8]),
          stroke: INK,
          'stroke-width': 3,
        }),
      )
      .join('') +
    // Two commas that chase each other.
    group(
      { opacity: 0.9 },
      ...[0, 180].map((angle) =>
        turn(
          angle,
          190,
          186,
          path('M190 186C190 130 258 120 270 172C282 232 224 268 176 250C224 250 236 210 214 196C202 188 190 196 190 186z', {
            fill: isGolden ? '#d8341c' : '#c8242c',
          }),
        ),
      ),
    ) +
    glint(120, 96, 22)
  );
};

const stone = ['#e8ecff', '#94a0cc', '#505c90'];
const mossy = ['#c8f0d8', '#5ca88c', '#285c58'];

/** A stone toad, whose mouth the drum opens: 240 × 260. */
export const statue = (isOpen: boolean): Svg =>
  solid(
    [
      { d: box(24, 216, 192, 36, 8), c: stone, dir: [0, 0, 1, 0] },
      { d: 'M46 220C20 150 52 92 120 92C188 92 220 150 194 220z', c: stone, seam: 6 },
      { d: oval(70, 212, 34, 20) + oval(170, 212, 34, 20), c: mossy, seam: 6 },
      { d: oval(74, 56, 28, 30) + oval(166, 56, 28, 30), c: stone, round: true, seam: 6 },
      { d: oval(120, 102, 90, isOpen ? 58 : 46), c: mossy, round: [0.4, 0.25, 0.85], seam: 7 },
      ...(isOpen ? [{ d: oval(120, 116, 62, 32), c: ['#2c0838', '#5c1450', '#2c0838'], seam: 6, high: 0 }] : []),
    ],
    { line: 11 },
  ) +
  [74, 166]
    .map(
      (x) =>
        path(oval(x, 54, 14, 16), { fill: rad(['#fff6a0', '#ffb01c', '#a84c04'], [0.4, 0.3, 0.8]) }) +
        path(oval(x, 55, 4, 12), { fill: INK }),
    )
    .join('') +
  (isOpen ? halo(120, 118, 44, '#ffd84a', 0.9, 22) : line('M54 108Q120 148 186 108', INK, 7));

/** A bowl of gold, in front of what lies in it: 480 × 150. */
export const bowl = (): Svg =>
  solid([
    { d: 'M26 26C36 150 150 146 240 146C330 146 444 150 454 26z', c: METAL, dir: [0, 0, 1, 0], soft: 8 },
    { d: box(10, 8, 460, 30, 15), c: ['#fffbe0', '#ffd24a', '#d87c0c'], seam: 7 },
  ]) +
  each(7, (i) =>
    path(
      poly([
        [96 + i * 48, 62],
        [112 + i * 48, 80],
        [96 + i * 48, 98],
        [80 + i * 48, 80],
      ]),
      { fill: lin(i % 2 ? teal : red), stroke: INK, 'stroke-width': 4 },
    ),
  );
export const hoard = (): Svg => at(0, 0, 1, heaps[3]!()) + at(176, 0, 1, heaps[3]!()) + at(88, -34, 1, heaps[4]!());

/** A ball of glass for a reward: 170 × 170. */
export const sphere = (): Svg =>
  halo(85, 85, 85, '#a8e8ff', 0.8) +
  path(oval(85, 85, 70), {
    fill: rad(
      [
        ['#ffffff', 0, 0.35],
        ['#8cd8ff', 0.7, 0.35],
        ['#3c78e8', 1, 0.85],
      ],
      [0.42, 0.36, 0.62],
    ),
    stroke: INK,
    'stroke-width': 7,
  }) +
  path(oval(85, 85, 68), { fill: 'none', stroke: lin(['#ffffff', '#8cc8ff']), 'stroke-width': 4 }) +
  path('M42 62C50 40 72 30 92 30C98 40 88 46 78 50C64 56 56 64 52 76C48 84 38 76 42 62z', { fill: '#fff', opacity: 0.85 });

/** One of six tiles that close the ball, as the upper one: 170 × 170. */
export const tile = (): Svg => {
  const d = 'M85 85L50 24.4A70 70 0 0 1 120 24.4z';
  return (
    solid([{ d, c: stone, soft: 4 }], { line: 7, drop: false }) +
    within(d, path(oval(85, 38, 9), { fill: '#ffd24a', opacity: 0.9 }) + line('M60 34L78 58L74 70', '#505c90', 3))
  );
};
