import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 405,
    name: 'Vanilla Peaks',
    level: 3,
    scenery: 'candy',
    light: 'mint and cream',
    frame: 'icing',
    symbols: ['soft-ice-cream', 'ice-cream', 'cherries', 'banana', 'waffle'],
    moreSymbols: { fruit: 'red-apple' },
    tune: { beatsAMinute: 119, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 1406 },
  },
  {
    machine: 416,
    name: 'Sorbet Sunset',
    level: 44,
    scenery: 'candy',
    light: 'peach sunset',
    frame: 'crystal',
    symbols: ['shaved-ice', 'soft-ice-cream', 'mango', 'lime', 'bubble-tea'],
    moreSymbols: { fruit: 'peach' },
    tune: { beatsAMinute: 116, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 416 },
  },
] satisfies Face[];
