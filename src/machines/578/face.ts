import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 578,
    name: 'Glitter Floor',
    level: 100,
    scenery: 'disco',
    light: 'magenta beams',
    frame: 'neon',
    symbols: ['mirror-ball', 'headphone', 'high-heeled-shoe', 'sunglasses', 'own:notes'],
    tune: { beatsAMinute: 90, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 578 },
  },
] satisfies Face[];
