import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 585,
    name: 'Harbour Coins',
    level: 1,
    scenery: 'ocean',
    light: 'turquoise water',
    frame: 'bulbs',
    symbols: ['own:pearl', 'own:turtle', 'own:seahorse', 'own:starfish', 'own:anchor'],
    tune: { beatsAMinute: 92, root: 62, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 8 },
    isLarge: true,
  },
  {
    machine: 612,
    name: 'Harbour Coins at Dusk',
    level: 1,
    scenery: 'ocean',
    light: 'amber-lit water',
    frame: 'timber',
    symbols: ['own:anchor', 'own:starfish', 'own:parrot', 'own:lantern', 'own:turtle'],
    tune: { beatsAMinute: 96, root: 59, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 612 },
    pictures: { lantern: icon('red-paper-lantern', 128) },
  },
] satisfies Face[];
