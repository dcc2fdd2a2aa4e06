import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 454,
    name: 'Night Carnival',
    level: 8,
    scenery: 'city',
    light: 'crimson night',
    frame: 'neon',
    symbols: ['own:microphone', 'own:cocktail', 'own:heels', 'own:notes', 'own:dice'],
    tune: { beatsAMinute: 110, root: 65, scale: 'minor', lead: 'reed', beat: 'club', seed: 454 },
  },
] satisfies Face[];
