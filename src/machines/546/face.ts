import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { brass, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** It carries what it leaves behind, in a light that tells it from the ghosts that pay. */
const ghost = (light: string, brings: string) => () =>
  halo(128, 118, 126, light, 1) + rays(128, 118, 122, 16, light, 0.9) + at(18, -6, 0.86, noto('ghost')) + at(140, 96, 0.42, noto(brings));

export default [
  {
    machine: 546,
    name: 'Attic Ghost Patrol',
    level: 1,
    scenery: 'attic',
    light: 'teal moonlight',
    frame: 'neon',
    symbols: ['ghost', 'flashlight', 'net-with-handle', 'candle', 'old-key'],
    tune: { beatsAMinute: 106, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 546 },
    moreSymbols: { 'cash-ghost': ghost('#ffb81e', 'coin'), 'spin-ghost': ghost('#2ec85a', 'four-leaf-clover') },
    pictures: {
      hunter: icon('detective', 112),
      girl: icon('girl', 112),
      lamp: icon('flashlight', 64),
      net: icon('net-with-handle', 64),
      swirl: icon('cyclone', 112),
    },
    sounds: {
      boo: effect(0.7, -20, (into) => run(into, [66, 61, 54], 0.14, brass, { level: 0.6 })),
      giggle: effect(0.7, -20, (into) => run(into, [73, 78, 73, 80, 76], 0.08, brass, { level: 0.4 })),
    },
  },
] satisfies Face[];
