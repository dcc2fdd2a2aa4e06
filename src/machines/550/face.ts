import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { brass, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

export default [
  {
    machine: 550,
    name: 'Stone Head Island',
    level: 54,
    scenery: 'volcano',
    light: 'purple dusk',
    frame: 'stone',
    symbols: ['moai', 'own:mask', 'long-drum', 'hibiscus', 'coconut'],
    tune: { beatsAMinute: 94, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 550 },
    pictures: { canoe: icon('canoe', 256) },
    sounds: {
      // A conch, and drums that keep the stroke.
      'all-aboard': effect(2, -18, (into) => {
        for (const at of [0, 0.8]) brass(into, { at, note: 57, length: 0.7, level: 1 });
        for (let at = 0; at < 1.9; at += 0.25) thump(into, { at, level: 0.35 });
      }),
    },
  },
] satisfies Face[];
