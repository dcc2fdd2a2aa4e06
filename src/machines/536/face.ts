import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 536,
    name: 'Stage Lights',
    level: 6,
    scenery: 'stage',
    light: 'royal blue',
    frame: 'bulbs',
    symbols: ['own:top-hat', 'own:guitar', 'own:trumpet', 'own:microphone', 'own:notes'],
    tune: { beatsAMinute: 120, root: 59, scale: 'dorian', lead: 'reed', beat: 'club', seed: 536 },
  },
] satisfies Face[];
