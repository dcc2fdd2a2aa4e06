import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

const stage = { mask: icon('performing-arts', 146), bouquet: icon('bouquet', 138), tomato: icon('tomato') };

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
    pictures: stage,
  },
  {
    machine: 519,
    name: 'Evening Masks',
    level: 95,
    scenery: 'stage',
    light: 'magenta spotlights',
    frame: 'brass',
    symbols: ['crown', 'performing-arts', 'wine-glass', 'rose', 'ticket'],
    tune: { beatsAMinute: 96, root: 58, scale: 'minor', lead: 'mallet', beat: 'hand', seed: 1519 },
    pictures: stage,
  },
] satisfies Face[];
