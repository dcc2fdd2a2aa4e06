import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 522,
    name: 'Sprinkle Roundabout',
    level: 26,
    scenery: 'candy',
    light: 'lemon noon',
    frame: 'icing',
    symbols: ['doughnut', 'cookie', 'cupcake', 'hot-beverage', 'waffle'],
    tune: { beatsAMinute: 98, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 522 },
  },
] satisfies Face[];
