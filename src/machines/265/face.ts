import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 265,
    name: 'Paper Lantern Walk',
    level: 36,
    scenery: 'pagoda',
    light: 'indigo night',
    frame: 'lacquer',
    symbols: ['red-paper-lantern', 'moon-cake', 'rabbit', 'lotus', 'tangerine'],
    tune: { beatsAMinute: 99, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 265 },
    pictures: { lantern: icon('red-paper-lantern', 150) },
  },
] satisfies Face[];
