import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 469,
    name: 'Blue Oasis',
    level: 1,
    scenery: 'desert',
    light: 'blue dusk',
    frame: 'lacquer',
    symbols: ['own:carpet', 'own:lamp', 'own:ruby', 'own:vase', 'own:camel'],
    tune: { beatsAMinute: 96, root: 60, scale: 'desert', lead: 'bell', beat: 'hand', seed: 469 },
  },
] satisfies Face[];
