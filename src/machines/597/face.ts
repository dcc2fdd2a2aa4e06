import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

type Tones = readonly [Stop, Stop, Stop];
const chrome: Tones = ['#ffffff', '#b8c8dc', '#4c5c7c'];
const cherry: Tones = ['#ff9ab0', '#e02850', '#700828'];
const teal: Tones = ['#b8fff4', '#2cc8bc', '#08646c'];
const gold: Tones = ['#fff4a8', '#ffb82c', '#b85c04'];

const arch = (inset: number, foot: number) =>
  `M${inset} ${foot}V${120}Q${inset} ${inset} 120 ${inset}Q${240 - inset} ${inset} ${240 - inset} 120V${foot}z`;
/** Tubes of light round a window with the records. */
const jukebox = (): Svg =>
  solid(
    [
      { d: arch(10, 328), c: cherry, soft: 10 },
      { d: arch(28, 300), c: gold, soft: 8, seam: 6 },
      { d: arch(44, 290), c: teal, soft: 8, seam: 6 },
      { d: arch(60, 176), c: ['#3c1c5c', '#1c0c38', '#0c0420'], seam: 6 },
      { d: box(60, 188, 120, 34, 8), c: chrome, seam: 6 },
      { d: box(60, 232, 120, 66, 10), c: cherry, seam: 6 },
    ],
    { line: 12 },
  ) +
  each(
    3,
    (i) =>
      path(oval(120, 108 + 20 * i, 44 - 3 * i, 13), { fill: '#0c0814', stroke: '#8a84a8', 'stroke-width': 3 }) +
      path(oval(120, 108 + 20 * i, 13, 4), { fill: ['#ffcf3f', '#ff5a8c', '#5ae8ff'][i]! }),
  ) +
  each(5, (i) =>
    path(box(68 + 22 * i, 196, 16, 18, 4), {
      fill: ['#ff5a7a', '#ffc83a', '#5ae8c8', '#5aa8ff', '#c88aff'][i]!,
      stroke: '#2b0a3d',
      'stroke-width': 3,
    }),
  ) +
  each(6, (i) => line(`M${74 + 18 * i} 240V290`, '#4c0418', 5, { opacity: 0.6 })) +
  path(star(120, 264, 5, 24, 10), { fill: '#ffe46a', stroke: '#2b0a3d', 'stroke-width': 5 });

const record = (): Svg =>
  solid([{ d: oval(128, 128, 110), c: ['#6a6480', '#241c34', '#08040f'], round: true, soft: 10 }]) +
  each(4, (i) => line(oval(128, 128, 96 - 13 * i), '#8a84a8', 2, { opacity: 0.5 })) +
  solid([{ d: oval(128, 128, 46), c: gold, round: true, soft: 6 }], { line: 8, drop: false }) +
  path(star(128, 130, 5, 30, 13), { fill: '#e02850' }) +
  path(oval(128, 128, 6), { fill: '#08040f' });

/** Coins on a plate. */
const tip = (): Svg =>
  solid([
    { d: oval(128, 158, 116, 66), c: ['#ffffff', '#e0ecf4', '#8aa0b8'], soft: 9 },
    { d: oval(128, 150, 84, 44), c: teal, seam: 5, soft: 6 },
  ]) +
  at(34, 14, 0.5, noto('coin')) +
  at(98, 4, 0.5, noto('coin')) +
  at(66, 44, 0.52, noto('coin'));

export default [
  {
    machine: 597,
    name: 'Jukebox Diner',
    level: 68,
    scenery: 'kitchen',
    light: 'cherry and teal',
    frame: 'neon',
    symbols: ['hamburger', 'french-fries', 'hot-dog', 'cup-with-straw', 'pie'],
    tune: { beatsAMinute: 138, root: 57, scale: 'major', lead: 'reed', beat: 'club', seed: 597 },
    moreSymbols: { tip, record },
    pictures: { jukebox: drawing(240, 338, jukebox, { over: 10 }), note: icon('musical-note', 44) },
  },
] satisfies Face[];
