import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 608,
    name: 'Eucalyptus Nap',
    level: 76,
    scenery: 'savanna',
    light: 'silver moonlight',
    frame: 'vine',
    symbols: ['koala', 'kangaroo', 'herb', 'parrot', 'crescent-moon'],
    tune: { beatsAMinute: 100, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 608 },
    pictures: { koala: icon('koala', 256), snore: icon('zzz', 96), twig: icon('herb', 200) },
  },
] satisfies Face[];
