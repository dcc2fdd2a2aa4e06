import { glint } from '../../../../assets/draw/light.ts';
import { box, poly, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import type { Svg } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

const card = ['#ffd9a0', '#e09a4c', '#9a5418'];

/** A box of cardboard seen from above, with tape and a golden star, on a field of 256 × 256. */
export const parcel = (): Svg =>
  solid([
    { d: poly([[20, 92], [128, 132], [128, 240], [20, 190]]), c: card, soft: 5 }, // prettier-ignore
    {
      d: poly([
        [236, 92],
        [128, 132],
        [128, 240],
        [236, 190],
      ]),
      c: ['#e8b070', '#b8702c', '#74380c'],
      soft: 5,
      seam: 6,
    },
    {
      d: poly([
        [20, 92],
        [128, 46],
        [236, 92],
        [128, 136],
      ]),
      c: ['#ffeccb', '#f0b878', '#c88440'],
      soft: 4,
      seam: 6,
    },
    {
      d: poly([
        [62, 74],
        [86, 64],
        [194, 108],
        [170, 118],
      ]),
      c: ['#ff9aa8', '#ee3050', '#a00a34'],
      soft: 2,
      seam: 4,
    },
    {
      d: poly([
        [170, 118],
        [194, 108],
        [194, 150],
        [170, 160],
      ]),
      c: ['#ee5068', '#b81238', '#7a0424'],
      soft: 2,
      seam: 4,
    },
    { d: star(74, 168, 5, 34, 16), c: METAL, soft: 3, seam: 5, transform: 'skewY(20) translate(0 -28)' },
    { d: box(204, 138, 20, 26, 4), c: ['#ffffff', '#e8f0ff', '#a8b8d8'], soft: 2, seam: 4, transform: 'skewY(-20) translate(0 76)' },
  ]) + glint(206, 70, 24);
