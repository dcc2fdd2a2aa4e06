import { lin, path } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, type Drawings, icon } from '../../../assets/package.ts';

/** Light that falls from above and gets wider. */
const saucers: Drawings = {
  saucer: icon('flying-saucer', 112),
  beam: drawing(160, 400, () =>
    path('M52 0H108L160 400H0z', {
      fill: lin([
        ['#f4ffe8', 0, 0.95],
        ['#7affd0', 0.35, 0.7],
        ['#1ce8a8', 1, 0.25],
      ]),
    }),
  ),
};

export default [
  {
    machine: 472,
    name: 'Saucer Stopover',
    level: 6,
    scenery: 'space',
    light: 'teal nebula',
    frame: 'neon',
    symbols: ['flying-saucer', 'alien', 'cow', 'satellite-antenna', 'glowing-star'],
    tune: { beatsAMinute: 106, root: 57, scale: 'dorian', lead: 'bell', beat: 'soft', seed: 472 },
    moreSymbols: { planet: 'ringed-planet' },
    pictures: saucers,
  },
  {
    machine: 497,
    name: 'Stopover Eclipse',
    level: 18,
    scenery: 'space',
    light: 'black and silver',
    frame: 'neon',
    symbols: ['alien', 'flying-saucer', 'new-moon', 'robot', 'test-tube'],
    tune: { beatsAMinute: 92, root: 53, scale: 'minor', lead: 'mallet', beat: 'soft', seed: 497 },
    moreSymbols: { planet: 'ringed-planet' },
    pictures: saucers,
  },
] satisfies Face[];
