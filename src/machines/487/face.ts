import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';
import { brass, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

const stone = ['#d8d0c8', '#9a8e88', '#544a4c'] as const;
/** The top of a tower, with battlements. */
const turret = () =>
  solid(
    [
      { d: box(26, 40, 220, 100, 4), c: stone, soft: 6 },
      ...[14, 84, 154, 224].map((x) => ({ d: box(x, 4, 42, 56, 4), c: stone, seam: 4, soft: 5 })),
    ],
    { line: 11 },
  ) + each(6, (i) => path(box(44 + (i % 3) * 66 + (i > 2 ? 22 : 0), i > 2 ? 108 : 80, 44, 8, 3), { fill: '#3c3234', opacity: 0.5 }));

export default [
  {
    machine: 487,
    name: 'Turret Dragon',
    level: 26,
    scenery: 'castle',
    light: 'ember sunset',
    frame: 'stone',
    symbols: ['dragon', 'treasure-chest', 'fire', 'shield', 'own:ruby'],
    tune: { beatsAMinute: 108, root: 55, scale: 'minor', lead: 'reed', beat: 'hand', seed: 487 },
    pictures: { turret: drawing(272, 148, turret), guard: icon('guard', 150), dragon: icon('dragon', 330) },
    sounds: {
      horn: effect(0.8, -18, (into) => {
        for (const [i, note] of [60, 67, 72].entries()) brass(into, { note, at: i * 0.18, length: 0.34 });
      }),
      roar: effect(0.9, -17, (into) => {
        thump(into, { note: 60, to: 46, length: 0.5, level: 0.7 });
        play(into, { wave: 'noise', length: 0.85, attack: 0.1, fall: 3, band: 1500, cutTo: 600 });
        play(into, { wave: 'saw', note: 58, to: 49, length: 0.8, fall: 2, cut: 2600, level: 0.7 });
      }),
    },
  },
] satisfies Face[];
