/** Boxes that open, in three pieces on a field of 256 × 256: the inside, the front that hides it, and the lid on both. */

import { COLOURS, INK, type Tones } from '../../../assets/draw/colours.ts';
import { SILVER } from '../../../assets/draw/letters.ts';
import { glint } from '../../../assets/draw/light.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../assets/draw/solid.ts';
import { each, lin, line, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import { bell, mallet, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, type Sounds } from '../../../assets/sounds/track.ts';

export interface BoxPieces {
  readonly inside: () => Svg;
  readonly front: () => Svg;
  readonly lid: () => Svg;
}

const lit: readonly Stop[] = ['#fffbd0', '#ffd24a', '#f08a10'];

/** Its lid turns back on hinges, so the inside has the lid as it stands open. */
export function chestPieces(wood: readonly Stop[], metal: readonly Stop[] = METAL): BoxPieces {
  const strap = (x: number): Piece => ({ d: box(x, 128, 26, 88, 4), c: metal, soft: 3, seam: 4 });
  const band = (x: number, y: number, width: number) => path(box(x, y, width, 18, 6), { fill: lin(metal), stroke: INK, 'stroke-width': 4 });
  return {
    inside: () =>
      solid([{ d: 'M34 82C36 32 66 14 128 14C190 14 220 32 222 82L214 122H42z', c: wood, soft: 6 }]) +
      path('M46 122V82C50 44 76 30 128 30C180 30 206 44 210 82V122z', { fill: lin(['#2c0d05', '#5c2408']), opacity: 0.85 }) +
      path('M38 124C62 92 92 82 128 82C168 82 194 94 218 124z', { fill: lin(lit), stroke: INK, 'stroke-width': 5 }),
    front: () => solid([{ d: box(32, 120, 192, 100, 12), c: wood, soft: 6 }, strap(46), strap(184)]) + band(32, 118, 192),
    lid: () =>
      solid([{ d: 'M28 130C26 74 60 52 128 52C196 52 230 74 228 130z', c: wood, soft: 6 }]) +
      each(2, (i) =>
        path('M58 114C58 84 70 64 84 56L108 53C94 64 84 86 84 114z', {
          fill: lin(metal),
          stroke: INK,
          'stroke-width': 4,
          ...(i > 0 && { transform: 'translate(256 0) scale(-1 1)' }),
        }),
      ) +
      band(28, 114, 200) +
      solid([{ d: box(104, 110, 48, 56, 12), c: metal, soft: 4 }], { line: 8 }) +
      path('M128 124a9 9 0 0 1 5 16l3 14h-16l3 -14a9 9 0 0 1 5 -16z', { fill: '#4a1b08' }),
  };
}

const inOpenBox = (left: number, right: number, top: number): Svg =>
  path(`M${left} ${top + 34}L${left + 14} ${top}H${right - 14}L${right} ${top + 34}z`, { fill: lin(lit), stroke: INK, 'stroke-width': 6 });

export function giftPieces(paper: Tones, ribbon: Tones): BoxPieces {
  const loop = 'M128 66C96 12 40 14 50 46C56 66 96 70 128 66z';
  return {
    inside: () => inOpenBox(38, 218, 88),
    front: () =>
      solid(
        [
          { d: box(40, 112, 176, 108, 10), c: paper, soft: 6 },
          { d: box(110, 112, 36, 108), c: ribbon, soft: 3, seam: 3 },
        ],
        { line: 11 },
      ) +
      each(6, (i) =>
        path(star(64 + (i % 2) * 128 + (i > 3 ? 6 : 0), 140 + Math.floor(i / 2) * 28, 5, 8, 4), { fill: '#fff', opacity: 0.4 }),
      ),
    lid: () =>
      solid(
        [
          { d: box(28, 84, 200, 44, 10), c: paper, soft: 5 },
          { d: box(106, 84, 44, 44), c: ribbon, soft: 3, seam: 3 },
          { d: loop, c: ribbon, soft: 5, seam: 5 },
          { d: loop, c: ribbon, soft: 5, seam: 5, transform: 'translate(256 0) scale(-1 1)' },
          { d: oval(128, 64, 20, 17), c: ribbon, soft: 4, seam: 5 },
        ],
        { line: 11 },
      ) + glint(78, 36, 12),
  };
}

export function cratePieces(wood: Tones): BoxPieces {
  const plank = (y: number): Piece => ({ d: box(36, y, 184, 33, 4), c: wood, soft: 4, seam: 4 });
  const post = (x: number): Piece => ({ d: box(x, 112, 30, 108, 4), c: wood, soft: 4, seam: 5 });
  const nails = (y: number) => each(2, (i) => path(oval(51 + i * 154, y, 4), { fill: '#3a1c08' }));
  return {
    inside: () =>
      inOpenBox(34, 222, 90) +
      each(9, (i) => line(`M${52 + i * 18} 122q${(i % 3) * 8 - 8} -16 ${(i % 2) * 18 - 8} -30`, i % 2 ? '#f4d070' : '#d8a038', 5)),
    front: () =>
      solid([plank(114), plank(150), plank(186), post(36), post(190)], { line: 11 }) +
      nails(130) +
      nails(202) +
      solid([{ d: star(128, 168, 5, 34, 16), c: METAL, soft: 3 }], { line: 7, drop: false }),
    lid: () =>
      solid(
        [
          { d: box(26, 88, 204, 34, 6), c: wood, soft: 4 },
          { d: box(52, 82, 26, 46, 4), c: wood, soft: 4, seam: 5 },
          { d: box(178, 82, 26, 46, 4), c: wood, soft: 4, seam: 5 },
        ],
        { line: 11 },
      ) + each(4, (i) => path(oval(65 + (i % 2) * 126, 94 + Math.floor(i / 2) * 22, 4), { fill: '#3a1c08' })),
  };
}

const { gold, blue } = COLOURS;
export const boxes = {
  chest: chestPieces(['#d9823a', '#a44d18', '#5e230b']),
  'silver-chest': chestPieces(['#6a9ad8', '#33589c', '#182c5c'], SILVER),
  'royal-chest': chestPieces(['#c878f4', '#7a2cc8', '#3c1078']),
  gift: giftPieces(['#ff9ac4', '#f03a82', '#a80e50'], [gold[0]!, gold[1]!, gold[2]!]),
  'blue-gift': giftPieces([blue[0]!, blue[1]!, blue[2]!], ['#ffffff', '#f4e8ff', '#b8a8dc']),
  crate: cratePieces(['#f0bc78', '#c07c38', '#7c4416']),
} satisfies Record<string, BoxPieces>;

/** For every package with boxes of its own. */
export const boxSounds: Sounds = {
  shake: effect(0.6, -23, (into) =>
    [0, 0.12, 0.24, 0.35].forEach((at, i) => {
      thump(into, { at, note: 55 + 2 * i, level: 0.4 });
      mallet(into, { at, note: 64 + 3 * i, length: 0.12, level: 0.5 + i * 0.15, pan: i % 2 ? 0.4 : -0.4 });
    }),
  ),
  open: effect(1.3, -19, (into) => {
    thump(into, { note: 45 });
    run(into, [64, 68, 71, 76, 80, 83, 88], 0.045, bell, { at: 0.04 });
    sparkle(into, 0.3, 0.9, 14);
  }),
};
