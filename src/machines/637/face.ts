import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 698,
    name: 'Crystal Mine',
    level: 7,
    scenery: 'cave',
    light: 'teal lamplight',
    frame: 'brass',
    symbols: ['own:diamond', 'own:cart', 'own:helmet', 'own:pickaxe', 'own:dynamite'],
    tune: { beatsAMinute: 96, root: 61, scale: 'minor', lead: 'pluck', beat: 'hand', seed: 698 },
  },
] satisfies Face[];
