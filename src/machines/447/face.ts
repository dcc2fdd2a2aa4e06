import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { pearl } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { clink, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

export default [
  {
    machine: 447,
    name: 'Lobster Jetty',
    level: 57,
    scenery: 'harbour',
    light: 'bright noon',
    colours: { panel: ['#d8402c', '#5c1014'] },
    frame: 'timber',
    symbols: ['lobster', 'oyster', 'crab', 'lemon', 'ring-buoy'],
    tune: { beatsAMinute: 120, root: 60, scale: 'major', lead: 'reed', beat: 'soft', seed: 447 },
    moreSymbols: {
      'pot-lobster': () => halo(128, 128, 126, '#ff8a5a', 1) + at(8, 40, 0.86, noto('basket')) + at(48, -6, 0.62, noto('lobster')),
      pearl: () => halo(128, 128, 122, '#d8f4ff', 0.9) + pearl(),
      boat: () => halo(128, 128, 122, '#8ae8ff', 0.8) + at(14, 14, 0.89, noto('sailboat')),
      pot: () => halo(128, 128, 122, '#ffe46a', 0.9) + at(14, 14, 0.89, noto('basket')),
    },
    pictures: { map: icon('world-map', 90) },
    sounds: Object.fromEntries(
      Array.from({ length: 8 }, (_, i) => [`snap-${i + 1}`, effect(0.5, -20, (into) => run(into, [60 + 3 * i, 67 + 3 * i], 0.07, clink))]),
    ),
  },
] satisfies Face[];
