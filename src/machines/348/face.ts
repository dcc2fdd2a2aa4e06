import { GOLD, label } from '../../../assets/draw/letters.ts';
import { glint } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';

const brass = ['#fff0a8', '#e0a23a', '#8a5214'] as const;
const copper = ['#ffc89a', '#d06c34', '#6c2a10'] as const;

/** A clock without hands. */
const dial = (): Svg =>
  solid(
    [
      { d: oval(128, 128, 120), c: brass, soft: 8 },
      { d: oval(128, 128, 96), c: ['#fffdf0', '#fff0d0', '#e0c8a0'], seam: 6 },
    ],
    { line: 12 },
  ) + each(12, (i) => turn(i * 30, 128, 128, path(box(i % 3 ? 125 : 122, 40, i % 3 ? 6 : 12, i % 3 ? 14 : 24, 3), { fill: '#4a2c14' })));

const hand = (): Svg => solid([{ d: 'M20 6L34 90L26 100V200H14V100L6 90z', c: ['#6a88c8', '#2c4890', '#101c50'], soft: 3 }], { line: 7 });

/** On a field of 256, below a dial. */
const word = (): Svg => label('SCATTER', 128, 236, 66, { fill: GOLD, max: 244 });
/** At two o'clock, as it runs past on the reels. */
const scatter = (): Svg => dial() + turn(60, 128, 128, at(118, 70, 0.5, hand())) + at(112, 50, 0.78, hand()) + word();

const gear = (): Svg =>
  solid(
    [
      ...Array.from({ length: 10 }, (_, i) => ({ d: box(108, 6, 40, 48, 8), c: copper, transform: `rotate(${i * 36} 128 128)` })),
      { d: oval(128, 128, 96), c: copper, soft: 8 },
      { d: oval(128, 128, 40), c: ['#5a3020', '#2c1410', '#180808'], seam: 6 },
    ],
    { line: 11 },
  ) +
  each(5, (i) => turn(i * 72, 128, 128, path(oval(128, 62, 13), { fill: '#4a2014' }))) +
  glint(190, 62, 24);

export default [
  {
    machine: 348,
    name: "Clockmaker's Bench",
    level: 89,
    scenery: 'workshop',
    light: 'brass lamplight',
    frame: 'brass',
    symbols: ['mantelpiece-clock', 'bird', 'toolbox', 'hourglass-done', 'old-key'],
    tune: { beatsAMinute: 120, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 1348 },
    moreSymbols: { scatter, gear },
    pictures: {
      dial: symbolDrawing(420, dial),
      hand: drawing(40, 206, hand),
      gear: symbolDrawing(146, gear),
      word: symbolDrawing(146, word),
      bell: icon('bell', 150),
    },
  },
] satisfies Face[];
