import type { Face } from '../../../assets/faces/face.ts';
import { medalPictures } from '../../../assets/faces/medals.ts';

export default [
  {
    machine: 435,
    name: 'Beat the Stopwatch',
    level: 113,
    scenery: 'circuit',
    light: 'orange sunset',
    frame: 'brass',
    symbols: ['stopwatch', 'sports-medal', 'racing-car', 'wheel', 'fuel-pump'],
    tune: { beatsAMinute: 89, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 435 },
    pictures: medalPictures,
  },
] satisfies Face[];
