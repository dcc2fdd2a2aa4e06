import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

type Tones = readonly [light: Stop, full: Stop, dark: Stop];
const silver: Tones = ['#ffffff', '#c8d4ec', '#7a88b8'];

/** It keeps a secret, and warm what is beneath it. */
const cover = (tones: Tones) => (): Svg =>
  solid(
    [
      { d: oval(128, 206, 116, 24), c: silver, soft: 4 },
      { d: 'M26 198A102 132 0 0 1 230 198z', c: tones, soft: 8, seam: 6, gloss: ['M62 178A70 100 0 0 1 108 96A90 112 0 0 0 82 186z'] },
      { d: oval(128, 60, 18), c: silver, seam: 5 },
    ],
    { line: 13 },
  );

const trolley = (tones: Tones) => (): Svg =>
  solid(
    [
      { d: box(40, 20, 22, 430, 10), c: tones },
      { d: box(798, 20, 22, 430, 10), c: tones },
      ...[196, 392].map((y) => ({ d: box(16, y, 828, 34, 14), c: ['#fffaf0', '#f0dcc0', '#b89878'] as Tones, seam: 7 })),
      ...[86, 774].map((x) => ({ d: oval(x, 464, 32), c: ['#8a90a8', '#4a5070', '#1c2040'] as Tones, seam: 7 })),
    ],
    { line: 13 },
  ) + each(20, (i) => path(oval(52 + i * 40, 236, 15, 10), { fill: lin(tones) }));

const stream = (): Svg => path(box(0, 0, 30, 320, 14), { fill: lin(['#ffd890', '#c87830', '#8a4414']) });
const tea = (): Svg =>
  path('M0 40Q107 -10 215 40T430 40T645 40T860 40V520H0z', { fill: lin(['#ffcf80', '#c87428', '#6a2c0c']) }) +
  path('M0 52Q107 2 215 52T430 52T645 52T860 52', { fill: 'none', stroke: '#fff0c0', 'stroke-width': 9, opacity: 0.7 });

const party = (tones: Tones, pot: string, ...cakes: readonly string[]) => ({
  moreSymbols: { cover: cover(tones) },
  pictures: {
    trolley: drawing(860, 500, trolley(tones)),
    stream: drawing(30, 320, stream),
    tea: drawing(860, 520, tea, { maxScale: 1 }),
    pot: icon(pot, 270),
    ...Object.fromEntries(cakes.map((cake, i) => [`cake-${i}`, icon(cake, 126)])),
  },
});

export default [
  {
    machine: 329,
    name: 'Teatime Trolley',
    level: 2,
    scenery: 'kitchen',
    light: 'mint afternoon',
    frame: 'icing',
    symbols: ['teapot', 'shortcake', 'croissant', 'lemon', 'teacup-without-handle'],
    tune: { beatsAMinute: 107, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 329 },
    ...party(['#c8fff0', '#2cc4a0', '#0a6858'], 'teapot', 'shortcake', 'cupcake', 'croissant'),
  },
  {
    machine: 523,
    name: 'Bedtime Cocoa',
    level: 118,
    scenery: 'kitchen',
    light: 'blue lamplight',
    frame: 'timber',
    symbols: ['hot-beverage', 'teapot', 'cookie', 'glass-of-milk', 'candle'],
    tune: { beatsAMinute: 105, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 1524 },
    ...party(['#a8c0ff', '#4868c8', '#18286c'], 'teapot', 'cookie', 'moon-cake', 'doughnut'),
  },
] satisfies Face[];
