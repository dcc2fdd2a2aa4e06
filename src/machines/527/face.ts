import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 527,
    name: 'Curly Coils',
    level: 24,
    scenery: 'jungle',
    light: 'violet night',
    frame: 'stone',
    symbols: ['snake', 'lizard', 'spider', 'own:emerald', 'own:orchid'],
    tune: { beatsAMinute: 96, root: 57, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 527 },
  },
] satisfies Face[];
