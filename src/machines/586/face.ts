import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 586,
    name: 'Courtyard Fountain',
    level: 83,
    scenery: 'ruins',
    light: 'azure morning',
    frame: 'vine',
    symbols: ['fountain', 'dove', 'lemon', 'rose', 'amphora'],
    tune: { beatsAMinute: 106, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 586 },
  },
] satisfies Face[];
