import { INK } from '../../../assets/draw/colours.ts';
import { glint } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { lin, line, path, type Svg } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';
import { clink, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const copper = ['#ffd0a0', '#d8742e', '#6a2408'] as const;
const steel = ['#d8e4f0', '#7c90aa', '#33425c'] as const;

/** A padlock that has room for its value. */
const coin = (): Svg =>
  solid([
    { d: 'M66 104V76A62 62 0 0 1 190 76V104H160V78A32 32 0 0 0 96 78V104z', c: steel, soft: 5 },
    { d: box(22, 84, 212, 152, 34), c: copper, soft: 7 },
    { d: box(40, 100, 176, 120, 24), c: METAL, soft: 4, seam: 6 },
  ]) + glint(200, 100, 22);

/** The door of a locker that is still closed. */
const locker = (): Svg =>
  solid([
    { d: box(14, 14, 228, 228, 26), c: steel, soft: 6 },
    { d: box(36, 36, 184, 184, 18), c: ['#9cb0c8', '#586c88', '#2c3a54'], soft: 5, seam: 6 },
    { d: oval(128, 122, 42), c: copper, round: true, seam: 6 },
    { d: 'M128 96A15 15 0 0 1 137 123L144 150H112L119 123A15 15 0 0 1 128 96z', c: ['#3a1c10', '#2b0a3d', '#1c0628'], soft: 0 },
  ]);

/** A locker between its neighbours, through whose frame one sees what is inside. */
const cell = (): Svg => {
  const [outside, inside] = [box(1, 1, 138, 67, 9), box(31, 3, 78, 63, 9)];
  return (
    path(outside + inside, { fill: lin(steel), 'fill-rule': 'evenodd' }) +
    line(outside, INK, 4) +
    line(inside, INK, 4) +
    line('M10 5H28M112 5H130', '#f0f6ff', 2.5) +
    line('M10 24H21M10 34H21M10 44H21M119 24H130M119 34H130M119 44H130', '#33425c', 4)
  );
};

export default [
  {
    machine: 685,
    name: "Locksmith's Pride",
    level: 21,
    scenery: 'vault',
    light: 'copper lamplight',
    frame: 'stone',
    symbols: ['own:key', 'flashlight', 'gear', 'magnifying-glass-tilted-left', 'treasure-chest'],
    tune: { beatsAMinute: 119, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 685 },
    moreSymbols: { coin, locker },
    pictures: { cell: drawing(140, 69, cell, { over: 4 }) },
    sounds: {
      // A heavy bolt.
      bolt: effect(0.7, -18, (into) => {
        clink(into, { level: 0.7 });
        thump(into, { at: 0.08, note: 52, to: 34, length: 0.2, level: 1 });
        clink(into, { at: 0.1, level: 0.5 });
      }),
    },
  },
] satisfies Face[];
