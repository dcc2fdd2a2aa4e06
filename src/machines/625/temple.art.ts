/** The front of a jungle temple, and the slabs that close its doors. */

import { INK } from '../../../assets/draw/colours.ts';
import { halo } from '../../../assets/draw/light.ts';
import { box, oval, poly, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg, turn } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import { idol, jade } from './idol.art.ts';
import { doorsAt } from './selector.scene.ts';

const stone = ['#f0e4c0', '#c0a878', '#7c6444'];
const leaves = ['#c8f078', '#4cb440', '#14682c'];

const arch = (x: number, y: number, width: number, height: number) =>
  `M${x - width / 2} ${y + height}V${y + width / 2}A${width / 2} ${width / 2} 0 0 1 ${x + width / 2} ${y + width / 2}V${y + height}z`;

const vine = (x: number, length: number): Svg =>
  line(`M${x} 92Q${x + 14} ${92 + length / 2} ${x - 6} ${92 + length}`, '#2c7c34', 7) +
  each(Math.floor(length / 26), (i) =>
    turn(
      i % 2 ? 40 : -40,
      x,
      104 + i * 26,
      path(oval(x + (i % 2 ? 15 : -15), 104 + i * 26, 15, 8), { fill: lin(leaves), stroke: INK, 'stroke-width': 3 }),
    ),
  );

/** 1000 × 600. Behind the doors there is light. */
export const facade = (): Svg =>
  solid([
    { d: poly([[500, 14], [640, 60], [640, 100], [360, 100], [360, 60]]), c: stone, soft: 7 }, // prettier-ignore
    { d: box(60, 92, 880, 46, 8), c: stone, seam: 7, soft: 7 },
    { d: box(24, 132, 952, 450, 16), c: ['#d8c494', '#a48a5c', '#5c4830'], seam: 8, soft: 9 },
  ]) +
  each(
    5,
    (row) =>
      line(`M36 ${214 + row * 76}H964`, '#5c4830', 4, { opacity: 0.45 }) +
      each(7, (i) =>
        line(`M${100 + i * 140 + (row % 2) * 70} ${(row ? 214 : 140) + (row ? (row - 1) * 76 : 0)}v74`, '#5c4830', 4, { opacity: 0.4 }),
      ),
  ) +
  doorsAt
    .map(
      (x) =>
        path(arch(x, 196, 240, 380), { fill: lin(stone), stroke: INK, 'stroke-width': 8 }) +
        path(arch(x, 218, 204, 358), { fill: lin(['#ffb83c', '#a8480c', '#3c1408']) }) +
        halo(x, 420, 110, '#ffe890', 0.9, 150),
    )
    .join('') +
  solid([{ d: oval(500, 62, 30), c: METAL, seam: 5 }], { line: 8 }) +
  vine(96, 150) +
  vine(340, 92) +
  vine(664, 110) +
  vine(912, 170);

/** Up to the doors: 1010 × 80. */
export const steps = (): Svg =>
  solid(
    [30, 15, 0].map((inset, i) => ({ d: box(inset + 4, 4 + i * 24, 1002 - 2 * inset, 26, 6), c: stone, seam: 7, soft: 5 })),
    { line: 8 },
  );

/** Grass in the light of the temple, which ends in the dark: 1560 × 260. */
export const clearing = (): Svg =>
  path(oval(780, 130, 770, 126), {
    fill: rad([
      ['#7cc850', 0, 1],
      ['#3c9444', 0.55, 1],
      ['#1c5c34', 0.8, 0.7],
      ['#0c2c1c', 1, 0],
    ]),
  });

/** 204 × 358, with a mask of jade and gold that watches over it. */
export const slab = (): Svg =>
  solid([{ d: arch(102, 4, 196, 350), c: ['#c8d4c8', '#849488', '#48584c'], soft: 9 }], { line: 8, drop: false }) +
  ring(102, 182, 9, 76)
    .map(([x, y]) => path(oval(x, y, 13), { fill: lin(METAL), stroke: INK, 'stroke-width': 5 }))
    .join('') +
  idol(jade, METAL) +
  line('M40 292H164M56 312H148', '#36443a', 7, { opacity: 0.7 });

/** 60 × 150: a vine to swing on. */
export const rope = (): Svg => line('M30 0V150', INK, 14) + at(30, -92, 1, vine(0, 240));
