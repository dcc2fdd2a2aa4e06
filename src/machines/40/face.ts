import type { Face } from '../../../assets/faces/face.ts';
import { bell, run } from '../../../assets/sounds/instruments.ts';
import { loop, play } from '../../../assets/sounds/track.ts';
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
    sounds: {
      // Gems that roll along with the reels.
      'gems-loop': loop(1.6, -26, (into) => {
        for (let i = 0; i < 32; i++)
          play(into, { at: i * 0.05, wave: 'noise', length: 0.02, band: i % 2 ? 3400 : 4200, level: 0.3, pan: Math.sin(i) * 0.5 });
        run(into, [75, 82, 87, 82, 79, 82, 91, 82, 77, 82, 89, 82, 79, 82, 91, 87], 0.1, bell, { length: 0.2, level: 0.35 });
      }),
    },
  },
] satisfies Face[];
