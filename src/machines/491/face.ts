import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 491,
    name: 'Falling Stars',
    level: 1,
    scenery: 'ice',
    light: 'polar night',
    colours: { panel: ['#14a08c', '#083c48'] },
    frame: 'crystal',
    symbols: ['own:penguin', 'own:snowflake', 'own:igloo', 'own:mittens', 'own:lantern'],
    tune: { beatsAMinute: 84, root: 62, scale: 'major', lead: 'bell', beat: 'none', seed: 1491 },
  },
] satisfies Face[];
