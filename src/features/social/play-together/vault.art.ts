/** Safes, dice and a briefcase, all of steel, leather and gold. */

import { FRAME } from '../../../../assets/draw/colours.ts';
import { glint } from '../../../../assets/draw/light.ts';
import { box, oval, ring } from '../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { coin, METAL } from '../../../../assets/draw/treasure.ts';

const steel = ['#dce8ff', '#8ca0d0', '#3c4c88'];
const darkSteel = ['#8c9ccc', '#4c5c98', '#20285c'];
const velvet = ['#c8305c', '#98204c', '#581038'];

/** What stands when the door is away: a room of velvet. In a field of 200 × 200. */
export const safeBody = (): Svg =>
  solid(
    [
      { d: box(22, 176, 34, 18, 5) + box(144, 176, 34, 18, 5), c: darkSteel },
      { d: box(8, 8, 184, 176, 24), c: steel, soft: 5 },
      { d: box(26, 26, 148, 140, 14), c: velvet, soft: 3 },
    ],
    { line: 10 },
  ) +
  path('M32 32L54 48V144L32 160zM168 32L146 48V144L168 160z', { fill: '#6c1440' }) +
  path('M32 160L54 144H146L168 160z', { fill: '#f0547c' }) +
  path(box(32, 92, 136, 8, 3), { fill: lin(['#ffe27a', '#b8601c']) }) +
  coin(122, 148, 10);
/** Swung outwards, seen from its edge. In the field of the safe. */
export const openDoor = (): Svg =>
  solid([{ d: 'M30 24L4 8V192L30 168z', c: ['#a8e8d0', '#3ca88c', '#0c5458'], soft: 3 }], { line: 8, drop: false }) +
  line('M17 84V116', '#ffcf3f', 7);
/** What a safe stands on, 300 × 60. */
export const pedestal = (): Svg =>
  solid(
    [
      { d: box(26, 14, 248, 42, 6), c: ['#3c8c94', '#1c5c68', '#0c3440'], soft: 4 },
      { d: box(4, 4, 292, 20, 8), c: METAL, soft: 3, seam: 5 },
    ],
    { line: 8 },
  );
export const gold = (): Svg => [[24, 40, 19], [56, 44, 21], [90, 40, 19], [42, 18, 18], [74, 18, 18]].map(([x, y, r]) => coin(x!, y!, r!)).join(''); // prettier-ignore

/** In a field of 152 × 144. */
export const safeDoor = (): Svg =>
  solid(
    [
      { d: box(4, 4, 144, 136, 14), c: ['#a8e8d0', '#3ca88c', '#0c5458'], soft: 4 },
      { d: box(17, 17, 118, 110, 9), c: ['#5cc8a8', '#1c8878', '#083c48'], soft: 3 },
      { d: oval(76, 72, 34), c: METAL, soft: 3 },
      { d: oval(76, 72, 20), c: steel, soft: 2 },
    ],
    { line: 7, drop: false },
  ) +
  each(3, (i) => turn(i * 60, 76, 72, line('M76 32V112', '#7a3c08', 6))) +
  path(
    ring(76, 72, 12, 27)
      .map(([x, y]) => oval(x, y, 2.2))
      .join(''),
    { fill: '#7a3c08' },
  ) +
  glint(124, 26, 12);

/** What the dice have done to it. */
export const cracks = (many: number): Svg =>
  line(['M20 20L44 38L38 54L62 66', 'M130 124L112 104L118 88L96 82', 'M134 18L116 40L124 52'].slice(0, many).join(''), '#06242c', 6) +
  line(['M21 18L45 36L39 52L63 64', 'M131 122L113 102L119 86L97 80', 'M135 16L117 38L125 50'].slice(0, many).join(''), '#c8fff0', 2);

const pips: Readonly<Record<number, readonly (readonly [number, number])[]>> = {
  1: [[48, 48]],
  2: [[28, 28], [68, 68]],
  3: [[26, 26], [48, 48], [70, 70]],
  4: [[28, 28], [68, 28], [28, 68], [68, 68]],
  5: [[27, 27], [69, 27], [48, 48], [27, 69], [69, 69]],
  6: [[28, 25], [68, 25], [28, 48], [68, 48], [28, 71], [68, 71]],
}; // prettier-ignore
/** In a field of 96 × 96. */
export const die = (side: number): Svg =>
  solid([{ d: box(6, 6, 84, 84, 20), c: ['#ffffff', '#fff0e0', '#e0b8a8'], soft: 4 }], { line: 8 }) +
  path(pips[side]!.map(([x, y]) => oval(x, y, side === 1 ? 12 : 9)).join(''), { fill: side === 1 ? '#e02848' : '#2b0a3d' });

/** The round door behind all safes. In a field of 340 × 340. */
export const vault = (): Svg => {
  const bolts: Piece = {
    d: ring(170, 170, 12, 132)
      .map(([x, y]) => oval(x, y, 9))
      .join(''),
    c: steel,
    soft: 2,
  };
  return (
    solid(
      [
        { d: oval(170, 170, 156), c: darkSteel, soft: 6 },
        { d: oval(170, 170, 146), c: steel, soft: 6 },
        { d: oval(170, 170, 114), c: [FRAME[0], FRAME[1], FRAME[2], FRAME[3]], soft: 5 },
        { d: oval(170, 170, 98), c: ['#5cc8a8', '#1c8878', '#083c48'], soft: 5 },
        bolts,
        { d: oval(170, 170, 44), c: METAL, soft: 4 },
      ],
      { line: 12 },
    ) +
    each(3, (i) => turn(i * 60, 170, 170, line('M170 92V248', '#8a4406', 15) + line('M170 92V248', '#ffcf3f', 8))) +
    solid([{ d: oval(170, 170, 22), c: METAL, soft: 3 }], { line: 5, drop: false }) +
    glint(250, 84, 26)
  );
};

/** Open, with velvet for the dice. In a field of 420 × 300. */
export const briefcase = (): Svg =>
  solid(
    [
      { d: box(14, 60, 392, 226, 26), c: ['#e08848', '#a84c24', '#541818'], soft: 6 },
      { d: box(34, 80, 352, 186, 16), c: ['#e83c64', '#a81448', '#580a30'], soft: 4 },
    ],
    { line: 12 },
  ) + each(2, (i) => at(i * 292, 0, 1, solid([{ d: box(46, 270, 36, 24, 6), c: METAL, soft: 2 }], { line: 5, drop: false })));
export const lid = (): Svg =>
  solid(
    [
      { d: 'M150 26C150 2 270 2 270 26L256 34C250 20 170 20 164 34z', c: METAL },
      { d: box(14, 24, 392, 262, 26), c: ['#f0a060', '#b85c2c', '#6a201c'], soft: 6 },
      { d: box(40, 50, 340, 210, 16), c: ['#d07c40', '#9c4824', '#5c1c18'], soft: 3 },
    ],
    { line: 12 },
  ) + each(2, (i) => at(i * 240, 0, 1, solid([{ d: box(66, 236, 46, 56, 8), c: METAL, soft: 3 }], { line: 6, drop: false })));

/** In a field of 230 × 150. */
export const keyCard = (): Svg =>
  solid(
    [
      { d: box(8, 8, 214, 134, 18), c: ['#7a5cf0', '#3c24b0', '#180c5c'], soft: 5 },
      { d: box(8, 30, 214, 24, 0), c: ['#2a1868', '#180c48', '#0c0630'], soft: 1 },
      { d: box(26, 70, 40, 32, 7), c: METAL, soft: 2 },
    ],
    { line: 9 },
  ) + glint(194, 24, 14);
