import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { path, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

const brass = ['#fff0a0', '#eba42c', '#8a4408'] as const;

/** Nobody knows which instrument is in it. */
const violinCase = (): Svg =>
  turn(
    24,
    128,
    128,
    solid([
      {
        d: 'M88 22Q128 4 168 22Q176 62 170 92Q206 120 196 172Q186 246 128 248Q70 246 60 172Q50 120 86 92Q80 62 88 22z',
        c: ['#e0526c', '#8c1434', '#38040f'],
        soft: 12,
      },
      {
        d: 'M104 36Q128 26 152 36Q156 70 150 102Q180 126 174 170Q166 224 128 226Q90 224 82 170Q76 126 106 102Q100 70 104 36z',
        c: ['#ffa08c', '#b8284c', '#5c0a24'],
        seam: 5,
        soft: 8,
      },
      { d: 'M176 118q40 12 26 62', c: brass },
      { d: box(52, 128, 26, 18, 6), c: brass, seam: 5 },
      { d: box(52, 184, 26, 18, 6), c: brass, seam: 5 },
      { d: oval(128, 160, 24), c: brass, round: true, seam: 6 },
    ]) + path('M120 150q8 -12 16 0l-3 8l5 14h-20l5 -14z', { fill: '#5c0a24' }),
  );

export default [
  {
    machine: 547,
    name: 'Velvet Violin',
    level: 71,
    scenery: 'stage',
    light: 'burgundy candlelight',
    frame: 'lacquer',
    symbols: ['violin', 'flute', 'harp', 'musical-score', 'rose'],
    tune: { beatsAMinute: 92, root: 57, scale: 'minor', lead: 'reed', beat: 'none', seed: 547 },
    moreSymbols: { note: 'own:notes', case: violinCase },
    pictures: { candle: icon('candle', 64) },
  },
] satisfies Face[];
