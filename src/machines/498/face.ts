import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** Pots of another colour for each jackpot. */
const pot = (words: string, glow: string, turned: number) => (): Svg =>
  halo(128, 120, 126, glow, 0.95) + at(32, -12, 0.75, noto('pot-of-food', turned)) + label(words, 128, 200, 62, { max: 236 });

export default [
  {
    machine: 498,
    name: 'Bubbling Stockpot',
    level: 24,
    scenery: 'kitchen',
    light: 'copper firelight',
    frame: 'brass',
    symbols: ['pot-of-food', 'carrot', 'onion', 'bread', 'tomato'],
    tune: { beatsAMinute: 104, root: 58, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 1498 },
    moreSymbols: {
      'pot-minor': pot('MINOR', '#6ab8ff', 170),
      'pot-major': pot('MAJOR', '#c88aff', 250),
      'pot-grand': pot('GRAND', '#ff8a5a', 0),
      soup: () =>
        halo(128, 120, 126, '#fff08a', 1) +
        at(24, -8, 0.81, noto('bowl-with-spoon')) +
        label('SOUP', 128, 204, 68, { fill: GOLD, max: 236 }),
    },
  },
] satisfies Face[];
