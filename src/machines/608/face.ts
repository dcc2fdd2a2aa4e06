import { solid } from '../../../assets/draw/solid.ts';
import { line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

/** A bough of the eucalyptus, from which twigs hang. */
const bough = (): Svg =>
  solid(
    [
      {
        d: 'M6 34C150 8 330 52 560 30S940 10 1190 40L1192 62C980 50 830 64 600 74S180 60 8 84z',
        c: ['#f0dcc0', '#b48a68', '#6a4434'],
        soft: 7,
      },
    ],
    { line: 10 },
  ) + line('M60 50C200 34 300 56 420 54M520 50C640 44 700 40 800 42M900 38C980 34 1060 40 1130 48', '#8a624a', 5, { opacity: 0.7 });

export default [
  {
    machine: 608,
    name: 'Eucalyptus Nap',
    level: 76,
    scenery: 'outback',
    light: 'lilac dusk',
    frame: 'vine',
    symbols: ['koala', 'kangaroo', 'herb', 'parrot', 'crescent-moon'],
    tune: { beatsAMinute: 100, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 608 },
    pictures: { koala: icon('koala', 256), snore: icon('zzz', 96), twig: icon('herb', 200), bough: drawing(1200, 90, bough) },
  },
] satisfies Face[];
