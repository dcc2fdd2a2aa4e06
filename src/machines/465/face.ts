import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 465,
    name: 'Truffle Snouts',
    level: 27,
    scenery: 'farm',
    light: 'honey afternoon',
    frame: 'timber',
    symbols: ['pig-face', 'boar', 'brown-mushroom', 'ear-of-corn', 'sunflower'],
    tune: { beatsAMinute: 104, root: 67, scale: 'lydian', lead: 'pluck', beat: 'hand', seed: 465 },
    moreSymbols: { pig: 'pig' },
    pictures: { pig: icon('pig', 128), basket: icon('basket', 128) },
  },
] satisfies Face[];
