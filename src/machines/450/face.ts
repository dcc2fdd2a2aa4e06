import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 450,
    name: 'Antler Glade',
    level: 91,
    scenery: 'forest',
    light: 'silver mist',
    frame: 'stone',
    symbols: ['deer', 'rabbit', 'boar', 'postal-horn', 'evergreen-tree'],
    tune: { beatsAMinute: 114, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 450 },
    moreSymbols: { mushroom: 'mushroom' },
  },
] satisfies Face[];
