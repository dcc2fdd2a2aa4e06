import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { reed } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

export default [
  {
    machine: 444,
    name: 'Taxi Rank Dash',
    level: 72,
    scenery: 'avenue',
    light: 'blue noon',
    frame: 'neon',
    symbols: ['taxi', 'statue-of-liberty', 'hot-dog', 'pretzel', 'vertical-traffic-light'],
    tune: { beatsAMinute: 112, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 444 },
    moreSymbols: { passenger: () => halo(128, 128, 126, '#ffd84a', 0.9) + noto('woman-raising-hand') + at(150, 150, 0.4, noto('luggage')) },
    pictures: { taxi: icon('taxi', 160) },
    sounds: {
      horn: effect(0.4, -21, (into) => {
        for (const at of [0, 0.16]) for (const note of [69, 73]) reed(into, { at, note, length: 0.11, level: 0.6 });
      }),
    },
  },
] satisfies Face[];
