import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 515,
    name: 'Top Floor Poodle',
    level: 17,
    scenery: 'rooftops',
    light: 'rose dawn',
    frame: 'crystal',
    symbols: ['poodle', 'bellhop-bell', 'handbag', 'ring', 'bottle-with-popping-cork'],
    tune: { beatsAMinute: 89, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 515 },
    moreSymbols: { tip: 'money-with-wings' },
    pictures: { jar: icon('jar', 128), bell: icon('bellhop-bell', 96) },
  },
] satisfies Face[];
