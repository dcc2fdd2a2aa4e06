import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 396,
    name: 'Five Meadows',
    level: 1,
    scenery: 'meadow',
    light: 'fresh morning',
    frame: 'bulbs',
    symbols: ['own:sunflower', 'own:butterfly', 'own:basket', 'own:ladybug', 'own:apple'],
    tune: { beatsAMinute: 110, root: 67, scale: 'major', lead: 'mallet', beat: 'hand', seed: 7 },
  },
  {
    machine: 479,
    name: 'Five Meadows in Winter',
    level: 4,
    scenery: 'ice',
    light: 'lilac dawn',
    frame: 'crystal',
    symbols: ['own:igloo', 'own:lantern', 'own:mittens', 'own:apple', 'own:snowflake'],
    tune: { beatsAMinute: 90, root: 62, scale: 'minor', lead: 'bell', beat: 'none', seed: 479 },
  },
] satisfies Face[];
