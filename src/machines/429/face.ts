import type { Face } from '../../../assets/faces/face.ts';
import { medalPictures } from '../../../assets/faces/medals.ts';

export default [
  {
    machine: 429,
    name: 'Podium Finish',
    level: 16,
    scenery: 'stadium',
    light: 'golden evening',
    frame: 'bulbs',
    symbols: ['trophy', 'sports-medal', 'tennis', 'bouquet', 'bottle-with-popping-cork'],
    tune: { beatsAMinute: 87, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 429 },
    moreSymbols: { star: 'glowing-star' },
    pictures: medalPictures,
  },
] satisfies Face[];
