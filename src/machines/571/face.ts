import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 571,
    name: 'Toadstool Ring',
    level: 11,
    scenery: 'forest',
    light: 'teal fireflies',
    colours: { panel: ['#c83c28', '#500c10'] },
    frame: 'vine',
    symbols: ['mushroom', 'snail', 'frog', 'own:lantern', 'own:ladybug'],
    tune: { beatsAMinute: 121, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 571 },
    moreSymbols: { pizza: 'pizza' },
    pictures: { toad: icon('frog', 160), clover: icon('four-leaf-clover', 64) },
  },
] satisfies Face[];
