import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 615,
    name: 'Figure Eight Rink',
    level: 69,
    scenery: 'ice',
    light: 'indigo night',
    frame: 'bulbs',
    symbols: ['ice-skate', 'curling-stone', 'sled', 'hot-beverage', 'gloves'],
    tune: { beatsAMinute: 109, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 615 },
    moreSymbols: { medal: 'sports-medal', trophy: 'trophy' },
  },
] satisfies Face[];
