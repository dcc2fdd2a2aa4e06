import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 12,
    name: 'Matinee Masks',
    level: 32,
    scenery: 'stage',
    light: 'warm gold',
    frame: 'bulbs',
    symbols: ['performing-arts', 'crown', 'bouquet', 'feather', 'scroll'],
    tune: { beatsAMinute: 88, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 12 },
    pictures: { mask: icon('performing-arts', 146), bouquet: icon('bouquet', 138), tomato: icon('tomato') },
  },
] satisfies Face[];
