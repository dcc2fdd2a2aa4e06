import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 664,
    name: 'Seven Doors',
    level: 1,
    scenery: 'castle',
    light: 'purple night',
    frame: 'bulbs',
    symbols: ['own:crown', 'own:crystal-ball', 'own:spell-book', 'own:potion', 'own:key'],
    tune: { beatsAMinute: 100, root: 55, scale: 'minor', lead: 'bell', beat: 'soft', seed: 19 },
    isLarge: true,
  },
  {
    machine: 696,
    name: 'A Thousand Doors',
    level: 10,
    scenery: 'castle',
    light: 'emerald night',
    frame: 'stone',
    symbols: ['own:spell-book', 'own:emerald', 'own:key', 'own:dagger', 'own:potion'],
    tune: { beatsAMinute: 98, root: 59, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 696 },
  },
] satisfies Face[];
