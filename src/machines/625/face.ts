import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 697,
    name: 'Temple Trail',
    level: 5,
    scenery: 'jungle',
    light: 'emerald morning',
    frame: 'stone',
    symbols: ['own:mask', 'own:parrot', 'own:drum', 'own:orchid', 'own:cocoa'],
    tune: { beatsAMinute: 100, root: 64, scale: 'dorian', lead: 'bell', beat: 'hand', seed: 697 },
  },
] satisfies Face[];
