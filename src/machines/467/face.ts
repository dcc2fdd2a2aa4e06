import type { Face } from '../../../assets/faces/face.ts';
import { loop, play } from '../../../assets/sounds/track.ts';
import { random } from '../../../assets/draw/random.ts';

export default [
  {
    machine: 467,
    name: 'Kettle Corn Corner',
    level: 24,
    scenery: 'fair',
    light: 'caramel evening',
    frame: 'bulbs',
    symbols: ['popcorn', 'ferris-wheel', 'hot-dog', 'balloon', 'admission-tickets'],
    tune: { beatsAMinute: 122, root: 60, scale: 'major', lead: 'pluck', beat: 'hand', seed: 467 },
    moreSymbols: { cob: 'ear-of-corn' },
    sounds: {
      'popping-loop': loop(1.2, -20, (into) => {
        const next = random(467);
        for (let at = 0; at < 1.1; at += 0.03 + 0.07 * next())
          play(into, { at, note: 74 + 16 * next(), to: 52, length: 0.07, fall: 8, pan: 1.2 * next() - 0.6, level: 0.4 + 0.6 * next() });
      }),
    },
  },
] satisfies Face[];
