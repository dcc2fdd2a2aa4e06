import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { medalPictures } from '../../../assets/faces/medals.ts';

export default [
  {
    machine: 425,
    name: 'Relay Medals',
    level: 29,
    scenery: 'stadium',
    light: 'blue noon',
    frame: 'bulbs',
    symbols: ['sports-medal', 'running-shoe', 'stopwatch', 'bicycle', 'trophy'],
    tune: { beatsAMinute: 99, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 425 },
    moreSymbols: { runner: () => coin(128, 128, 122) + at(40, 34, 0.7, noto('person-running')) },
    pictures: medalPictures,
  },
] satisfies Face[];
