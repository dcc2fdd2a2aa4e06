import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 568,
    name: 'Mesa Wings',
    level: 104,
    scenery: 'canyon',
    light: 'clear blue morning',
    colours: { panel: ['#2468d0', '#0c2464'] },
    frame: 'stone',
    symbols: ['eagle', 'snake', 'ram', 'feather', 'mountain'],
    tune: { beatsAMinute: 100, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 568 },
    pictures: { 'full-nest': icon('nest-with-eggs', 128), 'empty-nest': icon('empty-nest', 128) },
  },
] satisfies Face[];
