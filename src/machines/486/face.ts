import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 486,
    name: 'Dabbling Reeds',
    level: 4,
    scenery: 'pond',
    light: 'blue morning',
    frame: 'vine',
    symbols: ['duck', 'goose', 'baby-chick', 'bread', 'snail'],
    tune: { beatsAMinute: 104, root: 65, scale: 'major', lead: 'reed', beat: 'soft', seed: 1487 },
  },
  {
    machine: 708,
    name: 'Reeds at Twilight',
    level: 112,
    scenery: 'pond',
    light: 'indigo fireflies',
    frame: 'timber',
    symbols: ['otter', 'duck', 'fish', 'oyster', 'own:lantern'],
    tune: { beatsAMinute: 88, root: 58, scale: 'dorian', lead: 'bell', beat: 'soft', seed: 708 },
  },
] satisfies Face[];
