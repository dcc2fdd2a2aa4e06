import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 420,
    name: 'Prickly Gulch',
    level: 75,
    scenery: 'canyon',
    light: 'blazing noon',
    frame: 'timber',
    symbols: ['cactus', 'scorpion', 'lizard', 'hot-pepper', 'womans-boot'],
    moreSymbols: { wind: 'wind-face' },
    tune: { beatsAMinute: 104, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 1420 },
  },
] satisfies Face[];
