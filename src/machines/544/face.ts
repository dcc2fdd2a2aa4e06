import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

const lit = (name: string, light: string) => () => halo(128, 128, 126, light, 1) + noto(name);

export default [
  {
    machine: 544,
    name: 'Thirteen Whiskers',
    level: 10,
    scenery: 'manor',
    light: 'yellow moonrise',
    colours: { panel: ['#148890', '#08343c'] },
    frame: 'timber',
    symbols: ['black-cat', 'broom', 'spider-web', 'mouse', 'candle'],
    tune: { beatsAMinute: 100, root: 57, scale: 'dorian', lead: 'mallet', beat: 'soft', seed: 1544 },
    moreSymbols: {
      prowling: lit('cat-face', '#ffe46a'),
      prey: lit('mouse-face', '#ff9ab8'),
      'moon-charm': lit('crescent-moon', '#a8d8ff'),
      'bat-charm': lit('bat', '#d8a0ff'),
      'mirror-charm': lit('mirror', '#9affd8'),
    },
    pictures: { moon: icon('crescent-moon', 170), bat: icon('bat', 170), mirror: icon('mirror', 170) },
  },
] satisfies Face[];
