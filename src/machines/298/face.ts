import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { bell, chord, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const high = { level: 0.5, length: 0.4 };

export default [
  {
    machine: 298,
    name: 'Chimney Visitor',
    level: 28,
    scenery: 'village',
    light: 'starry snow night',
    frame: 'timber',
    symbols: ['santa-claus-light-skin-tone', 'deer', 'sled', 'wrapped-gift', 'glass-of-milk'],
    tune: { beatsAMinute: 90, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 298 },
    pictures: { santa: icon('santa-claus-light-skin-tone', 290), 'gift-0': icon('wrapped-gift', 120), 'gift-1': icon('teddy-bear', 120) },
    sounds: {
      bell: effect(0.8, -20, (into) => run(into, [93, 93, 96], 0.1, bell, high)),
      bells: effect(1.3, -19, (into) => run(into, [88, 93, 96, 93, 98, 100], 0.11, bell, high)),
      carol: effect(2, -18, (into) => {
        run(into, [81, 84, 88, 93, 91, 88, 93], 0.15, bell, { level: 0.7 });
        chord(into, [69, 76, 81], bell, { at: 1.05, level: 0.5 });
      }),
    },
  },
] satisfies Face[];
