import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { type Drawings, symbolDrawing } from '../../../assets/package.ts';
import { thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const teal = ['#a8fff0', '#1cb8a4', '#0a5c60'];
const ivory = ['#ffffff', '#f4ead0', '#c8a870'];

/** A wooden rod with a bead on it. */
const bead = (): Svg =>
  solid([
    { d: box(6, 116, 244, 24, 12), c: ['#e8b070', '#a86428', '#5c300c'] },
    { d: oval(128, 128, 74, 92), c: teal, round: true, soft: 12 },
    { d: oval(128, 128, 24, 92), c: ['#fff2b0', '#ffc02e', '#b86a08'], seam: 3 },
  ]);

/** Face down: nobody knows its number. */
const card = (): Svg =>
  halo(128, 128, 126, '#ff9ad8', 0.8) +
  solid([
    { d: box(44, 18, 168, 220, 20), c: ivory },
    { d: box(60, 34, 136, 188, 12), c: ['#ff8ac8', '#d8287c', '#7c0c48'], seam: 4 },
  ]) +
  at(72, 72, 0.44, noto('question-mark'));
const lotBox = (): Svg =>
  halo(128, 128, 126, '#ffe46a', 0.8) +
  solid([
    { d: box(30, 84, 196, 150, 16), c: ['#ffd070', '#d88418', '#7c4008'], soft: 10 },
    { d: box(18, 58, 220, 44, 14), c: ['#ffe8a0', '#e8a030', '#98540c'], seam: 4 },
    { d: box(86, 72, 84, 14, 7), c: ['#5c2c04', '#381800'], high: 0 },
  ]) +
  at(82, 124, 0.36, noto('question-mark'));

const [low, middle, high] = [76, 128, 180];
const pips: Readonly<Record<number, readonly (readonly [number, number])[]>> = {
  1: [[middle, middle]],
  2: [
    [low, low],
    [high, high],
  ],
  3: [
    [low, low],
    [middle, middle],
    [high, high],
  ],
  4: [
    [low, low],
    [low, high],
    [high, low],
    [high, high],
  ],
  5: [
    [low, low],
    [low, high],
    [middle, middle],
    [high, low],
    [high, high],
  ],
  6: [
    [low, low],
    [low, middle],
    [low, high],
    [high, low],
    [high, middle],
    [high, high],
  ],
};
const dice: Drawings = Object.fromEntries(
  Object.entries(pips).map(([number, places]) => [
    `die-${number}`,
    symbolDrawing(140, () =>
      solid([
        { d: box(20, 20, 216, 216, 44), c: ivory, soft: 12 },
        ...places.map(([x, y]) => ({ d: oval(x, y, 19), c: ['#e84878', '#a8103c'], high: 0.3, seam: 3 })),
      ]),
    ),
  ]),
);

export default [
  {
    machine: 437,
    name: 'Beads and Numbers',
    level: 37,
    scenery: 'workshop',
    light: 'teal lamplight',
    frame: 'timber',
    symbols: ['abacus', 'game-die', 'balance-scale', 'books', 'fountain-pen'],
    tune: { beatsAMinute: 103, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 437 },
    moreSymbols: { bead, card, box: lotBox },
    pictures: dice,
    sounds: {
      dice: effect(0.7, -21, (into) =>
        [0, 0.13, 0.23, 0.3, 0.42].forEach((at, i) => thump(into, { at, note: 74 - 3 * i, to: 50, length: 0.05, level: 1 - i * 0.12 })),
      ),
    },
  },
] satisfies Face[];
