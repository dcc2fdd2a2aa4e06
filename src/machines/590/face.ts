import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 590,
    name: 'Lotus Reflections',
    level: 81,
    scenery: 'pond',
    light: 'rose sunset',
    frame: 'lacquer',
    symbols: ['lotus', 'fish', 'turtle', 'own:butterfly', 'candle'],
    tune: { beatsAMinute: 94, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 1590 },
  },
] satisfies Face[];
