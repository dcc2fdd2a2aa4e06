import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

type Tones = readonly [Stop, Stop, Stop];
const paper: Tones = ['#fff8e0', '#e8d4a0', '#a88450'];
const coral: Tones = ['#ffb0a0', '#e04c5c', '#781430'];

/** Somebody has written an answer on it, and the sea has rolled it up. */
const scroll = (): Svg =>
  solid([
    { d: box(52, 38, 152, 180, 8), c: paper, soft: 7 },
    { d: box(26, 18, 204, 38, 19), c: paper, soft: 8, seam: 7 },
    { d: box(26, 200, 204, 38, 19), c: paper, soft: 8, seam: 7 },
    { d: oval(204, 218, 24), c: coral, round: true, seam: 6 },
  ]) +
  path(
    'M92 110Q92 72 128 72Q166 72 166 104Q166 124 142 134Q138 138 138 150H114Q112 126 130 116Q140 110 140 102Q140 94 128 94Q116 94 116 110z',
    {
      fill: '#2c5ca8',
      stroke: '#0c2050',
      'stroke-width': 4,
    },
  ) +
  path(oval(126, 174, 14), { fill: '#2c5ca8', stroke: '#0c2050', 'stroke-width': 4 }) +
  each(2, (i) => line(`M${i ? 176 : 66} 92V170`, '#a88450', 4, { opacity: 0.5 }));

export default [
  {
    machine: 581,
    name: 'Three Prong Tide',
    level: 15,
    scenery: 'ruins',
    light: 'sea blue storm',
    frame: 'crystal',
    symbols: ['trident-emblem', 'high-voltage', 'dolphin', 'water-wave', 'horse'],
    tune: { beatsAMinute: 104, root: 57, scale: 'dorian', lead: 'bell', beat: 'soft', seed: 1581 },
    moreSymbols: { scroll },
  },
] satisfies Face[];
