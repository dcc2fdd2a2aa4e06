/** The dealer: a vixen in a waistcoat. Each part is drawn by itself, so that scenes can move it. */

import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, poly, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';

const fur = ['#ffb45a', '#f07c1e', '#b84a08'];
const shirt = ['#ffffff', '#f4ecff', '#c4b0dc'];
const satin = ['#34d8a0', '#0c9068', '#044c3c'];
const cuff = ['#ffffff', '#e8dcf8'];

/** On a field of 256, with long lashes, a pearl at each ear and a visor. */
export const head = (): Svg =>
  noto('fox') +
  [-1, 1]
    .map((side) => each(3, (i) => line(`M${129 + side * (37 + 3 * i)} ${133 + 4 * i}l${side * (8 + i)} ${-9 + 4 * i}`, '#2a0c1c', 4.5)))
    .join('') +
  solid(
    [
      { d: 'M70 62Q128 20 186 62Q190 78 184 84Q128 58 72 84Q66 78 70 62z', c: satin, high: 1 },
      { d: 'M72 82Q128 56 184 82Q186 92 180 94Q128 72 76 94Q70 92 72 82z', c: METAL, soft: 3 },
    ],
    { line: 9 },
  );

/** Shoulders, waistcoat and bow tie: 320 × 230, to the edge of the table. */
export const body = (): Svg =>
  solid(
    [
      { d: 'M160 14Q226 24 264 60Q306 104 306 250H14Q14 104 56 60Q94 24 160 14z', c: shirt },
      { d: 'M84 46L160 140L236 46Q262 70 266 250H54Q58 70 84 46z', c: satin, high: 0.9, seam: 7 },
      { d: 'M160 140L186 250H134z', c: ['#0a7c5c', '#035040'], seam: 4 },
      {
        d: poly([
          [84, 46],
          [116, 30],
          [160, 118],
          [138, 122],
        ]),
        c: ['#58ecb8', '#14a478'],
        seam: 5,
      },
      {
        d: poly([
          [236, 46],
          [204, 30],
          [160, 118],
          [182, 122],
        ]),
        c: ['#58ecb8', '#14a478'],
        seam: 5,
      },
      { d: 'M160 50L108 28Q100 50 108 74z M160 50L212 28Q220 50 212 74z', c: ['#ff7aa0', '#e0245c', '#8c0838'], seam: 6 },
      { d: oval(160, 51, 13), c: ['#ffa4c0', '#d01850'], round: true, seam: 5 },
    ],
    { line: 13 },
  ) +
  [156, 190, 224].map((y) => path(oval(160, y, 6.5), { fill: '#ffd84a', stroke: '#7a3c00', 'stroke-width': 2.5 })).join('') +
  path(star(222, 112, 5, 15, 7), { fill: '#ffe27a', stroke: '#7a3c00', 'stroke-width': 3 });

/** A sleeve with a cuff and a paw that lies on the table, on a field of 120 × 150. */
export const arm = (): Svg =>
  solid(
    [
      { d: 'M34 4Q70 -4 92 16Q104 60 98 96H36Q20 50 34 4z', c: shirt },
      { d: box(30, 84, 74, 24, 9), c: cuff, seam: 5 },
      { d: 'M36 104Q68 96 100 104Q112 128 94 142Q68 152 42 142Q24 128 36 104z', c: ['#6c3014', '#4a1c0a', '#2c0e06'], seam: 5 },
    ],
    { line: 11 },
  ) +
  path(oval(68, 96, 5), { fill: '#ffd84a' }) +
  [56, 80].map((x) => line(`M${x} 126v14`, '#1c0804', 4)).join('');

/** Seen behind her. */
export const tail = (): Svg =>
  at(
    0,
    0,
    1,
    solid(
      [
        { d: 'M20 190Q-14 120 30 66Q64 20 126 10Q100 50 112 86Q128 140 90 188Q56 214 20 190z', c: fur },
        { d: 'M126 10Q100 50 108 76Q80 78 58 40Q88 16 126 10z', c: ['#ffffff', '#ffe8d0'], seam: 4 },
      ],
      { line: 12 },
    ),
  );
