import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 476,
    name: 'Upper Deck Tours',
    level: 31,
    scenery: 'riverside',
    light: 'blue after rain',
    frame: 'brass',
    symbols: ['bus', 'guard', 'teapot', 'umbrella-with-rain-drops', 'postbox'],
    tune: { beatsAMinute: 109, root: 65, scale: 'major', lead: 'pluck', beat: 'soft', seed: 476 },
  },
] satisfies Face[];
