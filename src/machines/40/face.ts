import type { Face } from '../../../assets/faces/face.ts';
import { door } from '../../bonus/rounds/picks/safes.drawings.ts';

export default [
  {
    machine: 40,
    name: 'Sapphire Deposit',
    level: 46,
    scenery: 'vault',
    light: 'royal blue',
    frame: 'crystal',
    symbols: ['own:sapphire', 'own:crown', 'own:emerald', 'ring', 'locked'],
    tune: { beatsAMinute: 84, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 40 },
    moreSymbols: { bonus: door },
  },
] satisfies Face[];
