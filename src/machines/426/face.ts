import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 426,
    name: 'Toothy Shipwreck',
    level: 45,
    scenery: 'wreck',
    light: 'steel blue water',
    frame: 'timber',
    symbols: ['shark', 'treasure-chest', 'diving-mask', 'own:anchor', 'fish'],
    tune: { beatsAMinute: 106, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 426 },
    pictures: { hunter: icon('shark', 256) },
  },
] satisfies Face[];
