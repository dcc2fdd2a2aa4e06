import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 509,
    name: 'Buttermilk Barn',
    level: 11,
    scenery: 'barn',
    light: 'blue noon',
    frame: 'icing',
    symbols: ['cow-face', 'glass-of-milk', 'cheese-wedge', 'butter', 'own:bell'],
    tune: { beatsAMinute: 87, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 1510 },
    moreSymbols: { hen: 'chicken' },
  },
] satisfies Face[];
