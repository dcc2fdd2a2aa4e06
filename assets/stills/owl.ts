/*
 * Draws an owl on its perch and, as a picture of its own, the lid that goes over one eye. The
 * pieces are strings of SVG joined in the order in which they are painted: perch, body, feather
 * marks, eyes, beak with claws, star. A later piece hides what lies beneath it, so the claws have
 * to come after the perch that they grip.
 */
import { INK, type Tones } from '../draw/colours.ts';
import { oval, star } from '../draw/shapes.ts';
import { solid } from '../draw/solid.ts';
import { each, lin, line, path, type Svg } from '../draw/svg.ts';
import { METAL } from '../draw/treasure.ts';

/**
 * The lid takes the first two of these for its gradient, so a new plumage also colours the closed
 * eye.
 */
const FEATHERS: Tones = ['#c8a0ff', '#7a3ad8', '#3a1086'];
/**
 * The third tone is written out again for the rows of feather marks, which have to change with it.
 */
const BREAST: Tones = ['#ffe9d0', '#f0b080', '#b06a48'];

/** The harbour's night watch, on a field of 320 × 301. */
export const owl = (): Svg =>
  line('M28 268H292', INK, 30) +
  line('M28 268H292', '#a8602a', 18) +
  line('M34 263H286', '#e8a45a', 5) +
  solid([
    { d: 'M78 104C34 132 32 206 66 232C86 214 92 160 92 128z', c: FEATHERS, soft: 5 },
    { d: 'M242 104C286 132 288 206 254 232C234 214 228 160 228 128z', c: FEATHERS, soft: 5 },
    {
      d: 'M70 26C98 30 118 40 132 52C150 46 170 46 188 52C202 40 222 30 250 26C254 56 248 76 242 88C262 130 262 256 160 262C58 256 58 130 78 88C72 76 66 56 70 26z',
      c: FEATHERS,
      round: [0.4, 0.2, 0.85],
      soft: 10,
    },
    {
      d: 'M160 138C204 138 222 176 214 210C206 244 184 252 160 252C136 252 114 244 106 210C98 176 116 138 160 138z',
      c: BREAST,
      soft: 6,
      seam: 5,
    },
  ]) +
  each(3, (row) => each(4 - row, (i) => line(`M${110 + row * 13.5 + i * 27} ${176 + row * 22}q9 12 18 0`, '#b06a48', 5))) +
  [116, 204]
    .map(
      (x) =>
        path(oval(x, 106, 42), { fill: lin(['#ffffff', '#e4d8ff']), stroke: INK, 'stroke-width': 6 }) +
        path(oval(x, 106, 27), { fill: lin(['#ffe45a', '#ff9a1e']) }) +
        path(oval(x, 106, 17), { fill: INK }) +
        path(oval(x - 7, 98, 7), { fill: '#fff' }),
    )
    .join('') +
  solid(
    [
      { d: 'M144 118H176L160 152z', c: METAL, soft: 3 },
      { d: 'M112 250q6 -14 12 0q6 -14 12 0q6 -14 12 0v16H112zM172 250q6 -14 12 0q6 -14 12 0q6 -14 12 0v16H172z', c: METAL, soft: 2 },
    ],
    { line: 8, drop: false },
  ) +
  path(star(160, 66, 5, 13, 6), { fill: '#ffe45a', stroke: INK, 'stroke-width': 4, 'stroke-linejoin': 'round' });

/** Covers one of its eyes, on a field of 92 × 92. */
export const owlLid = (): Svg =>
  path(oval(46, 46, 42), { fill: lin([FEATHERS[0], FEATHERS[1]]), stroke: INK, 'stroke-width': 6 }) + line('M16 54Q46 76 76 54', INK, 6);
