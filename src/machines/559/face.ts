import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 559,
    name: 'Mirror Swans',
    level: 28,
    scenery: 'pond',
    light: 'lilac dawn',
    frame: 'crystal',
    symbols: ['swan', 'mirror', 'feather', 'lotus', 'own:crown'],
    tune: { beatsAMinute: 117, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 559 },
    pictures: { swan: icon('swan', 72) },
  },
] satisfies Face[];
