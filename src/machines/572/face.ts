import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 572,
    name: 'Campfire Banjo',
    level: 53,
    scenery: 'canyon',
    light: 'starry campfire',
    frame: 'timber',
    symbols: ['banjo', 'violin', 'beans', 'fire', 'tent'],
    tune: { beatsAMinute: 88, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 572 },
    pictures: { flame: icon('fire', 64) },
  },
] satisfies Face[];
