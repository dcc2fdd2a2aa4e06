import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { drawing, icon } from '../../../assets/package.ts';

/** It has leapt as high as its reel, and the ground is far below. */
const tallPuppy = (): Svg =>
  path(box(6, 6, 244, tallHeight(3) - 12, 40), { fill: lin(['#8ad0ff', '#d8f0ff', '#a8e07a']), stroke: '#fff6c8', 'stroke-width': 10 }) +
  each(3, (i) =>
    path(`M${56 + i * 62} ${400 + (i % 2) * 46}V${626 - (i % 2) * 40}`, {
      stroke: '#ffffff',
      'stroke-width': 16,
      'stroke-linecap': 'round',
      fill: 'none',
      opacity: 0.85,
    }),
  ) +
  at(-8, 60, 1.06, noto('dog-face')) +
  at(64, 300, 0.5, noto('bone')) +
  at(10, 636, 0.42, noto('herb')) +
  at(146, 642, 0.4, noto('herb'));

const earth = ['#c89058', '#8a5428', '#4c2810'] as const;
/** Somebody has dug here. */
const mound = (): Svg =>
  solid(
    [
      { d: 'M14 170C40 96 78 52 128 48C180 52 216 96 242 170C216 196 40 196 14 170z', c: earth, soft: 9 },
      { d: 'M70 128a14 11 0 1 0 28 0a14 11 0 1 0 -28 0z', c: earth, seam: 4 },
      { d: 'M150 104a12 10 0 1 0 24 0a12 10 0 1 0 -24 0z', c: earth, seam: 4 },
    ],
    { line: 12 },
  ) + at(96, 8, 0.26, noto('seedling'));

export default [
  {
    machine: 448,
    name: 'Puppy Paddock',
    level: 46,
    scenery: 'farm',
    light: 'lilac twilight',
    frame: 'icing',
    symbols: ['dog-face', 'bone', 'ewe', 'duck', 'tennis'],
    tune: { beatsAMinute: 118, root: 62, scale: 'major', lead: 'pluck', beat: 'hand', seed: 448 },
    moreSymbols: {
      frisbee: () => halo(128, 128, 126, '#ffffff', 0.9) + noto('flying-disc'),
      paw: () => halo(128, 128, 126, '#ffe46a', 0.9) + noto('paw-prints', 150),
    },
    tallSymbols: { 3: { 'tall-puppy': tallPuppy } },
    pictures: { mound: drawing(256, 210, mound), bone: icon('bone', 190), boot: icon('womans-boot', 170) },
  },
] satisfies Face[];
