import { at, each, lin, line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';
import { brass, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** Four waves with foam on their crests; at its ends the next ones can go on. */
const waves = (): Svg => {
  const crest = each(4, (i) => `${i ? '' : 'M0 40'}q50 -44 100 0t100 0`);
  const water = lin([
    ['#7af0ff', 0, 0.95],
    ['#1aa0d8', 0.3, 0.92],
    ['#0a3a8a', 0.75, 0.8],
    ['#0a3a8a', 1, 0],
  ]);
  return (
    path(`${crest}V220H0z`, { fill: water }) +
    line(crest, '#ffffff', 9, { opacity: 0.9 }) +
    at(0, 52, 1, line(crest, '#bff6ff', 5, { opacity: 0.4 }))
  );
};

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
    pictures: { canoe: icon('canoe', 256), waves: drawing(800, 220, waves, { maxScale: 1 }) },
    sounds: {
      // A conch, and drums that keep the stroke.
      'all-aboard': effect(2, -18, (into) => {
        for (const at of [0, 0.8]) brass(into, { at, note: 57, length: 0.7, level: 1 });
        for (let at = 0; at < 1.9; at += 0.25) thump(into, { at, level: 0.35 });
      }),
    },
  },
] satisfies Face[];
