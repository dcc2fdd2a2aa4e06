import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 431,
    name: 'Lazy Branch',
    level: 56,
    scenery: 'jungle',
    light: 'peach haze',
    frame: 'vine',
    symbols: ['sloth', 'monarch-butterfly', 'avocado', 'hibiscus', 'bug'],
    tune: { beatsAMinute: 101, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 431 },
    moreSymbols: { coconut: 'coconut', paw: 'paw-prints' },
  },
] satisfies Face[];
