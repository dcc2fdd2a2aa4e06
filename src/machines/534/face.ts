import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 534,
    name: 'Pink Promenade',
    level: 1,
    scenery: 'beach',
    light: 'pink dusk',
    frame: 'neon',
    symbols: ['flamingo', 'sunglasses', 'soft-ice-cream', 'womans-hat', 'palm-tree'],
    tune: { beatsAMinute: 112, root: 61, scale: 'major', lead: 'mallet', beat: 'club', seed: 534 },
  },
] satisfies Face[];
