import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 295,
    name: 'Ladybird Lane',
    level: 30,
    scenery: 'meadow',
    light: 'summer sunbeams',
    colours: { panel: ['#d83030', '#5c0c14'] },
    frame: 'vine',
    symbols: ['lady-beetle', 'cherry-blossom', 'hibiscus', 'snail', 'four-leaf-clover'],
    tune: { beatsAMinute: 108, root: 62, scale: 'major', lead: 'pluck', beat: 'hand', seed: 295 },
    moreSymbols: { seedling: 'seedling', footprints: 'footprints' },
  },
] satisfies Face[];
