import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, lin, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { drawing, icon } from '../../../assets/package.ts';

const green = ['#b8f08a', '#46a834', '#1c5c20'] as const;
/** A flower as high as its reel, on a bed in its own colour. */
const long =
  (flower: string, bed: readonly [string, string], more = '') =>
  (): Svg =>
    path(box(6, 6, 244, tallHeight(3) - 12, 40), { fill: lin(bed), stroke: '#fff6c8', 'stroke-width': 10 }) +
    solid(
      [
        { d: 'M118 190H138V732H118z', c: green, soft: 5 },
        { d: 'M124 600C60 560 30 460 34 360C90 400 132 500 132 600z', c: green, soft: 6, seam: 6 },
        { d: 'M132 710C196 670 226 570 222 470C166 510 124 610 124 710z', c: green, soft: 6, seam: 6 },
      ],
      { line: 10 },
    ) +
    more +
    at(-6, 10, 1.05, noto(flower));

const clay = ['#ffc08a', '#d8703a', '#8a3414'] as const;
const pot = (): Svg =>
  solid(
    [
      { d: 'M22 26H128L114 92H36z', c: clay, soft: 5 },
      { d: box(10, 6, 130, 28, 9), c: clay, seam: 5 },
    ],
    { line: 8 },
  );

/** A window box full of tulips. */
const flowerBox = (): Svg =>
  at(0, 16, 0.5, noto('tulip')) +
  at(128, 16, 0.5, noto('tulip')) +
  at(62, 0, 0.52, noto('hyacinth')) +
  solid([{ d: box(16, 140, 224, 92, 14), c: clay, soft: 7 }], { line: 13 }) +
  path(box(34, 164, 188, 8, 4), { fill: '#fff0d0', opacity: 0.7 });

const visitors = ['honeybee', 'lady-beetle', 'butterfly', 'snail'];

export default [
  {
    machine: 321,
    name: 'Tulip Rows',
    level: 116,
    scenery: 'meadow',
    light: 'pink dawn',
    frame: 'vine',
    symbols: ['tulip', 'hyacinth', 'rose', 'blossom', 'bicycle'],
    tune: { beatsAMinute: 91, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 321 },
    moreSymbols: { box: flowerBox },
    pictures: {
      pot: drawing(150, 96, pot),
      sprout: icon('seedling', 92),
      bouquet: icon('bouquet', 210),
      ...Object.fromEntries(visitors.map((name) => [name, icon(name, 96)])),
    },
    tallSymbols: { 3: { 'long-tulip': long('tulip', ['#ffd8e8', '#f07aa8']), 'long-hyacinth': long('hyacinth', ['#e0d0ff', '#8a6ae0']) } },
  },
] satisfies Face[];
