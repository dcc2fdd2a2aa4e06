import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 466,
    name: 'Twin Gardens',
    level: 3,
    scenery: 'jungle',
    light: 'blue moonlight',
    frame: 'vine',
    symbols: ['own:orchid', 'own:butterfly', 'own:parrot', 'own:lantern', 'own:ladybug'],
    tune: { beatsAMinute: 98, root: 57, scale: 'dorian', lead: 'mallet', beat: 'hand', seed: 466 },
  },
] satisfies Face[];
