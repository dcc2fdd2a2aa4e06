/*
 * Draws mining gear as SVG strings, from the back to the front. The cart is built partly from
 * finished drawings: it calls gem functions and places their markup scaled down behind its own
 * body. Long tools are drawn upright and tilted as a whole. Lights are put on after the solid
 * parts, so that they shine over them.
 */
import { INK, type Tones } from '../colours.ts';
import { glint, halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { solid } from '../solid.ts';
import { at, each, line, path, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';
import { gems } from './gems.ts';

const IRON: Tones = ['#e4eeff', '#8a9cd0', '#3c4686'];
const WOOD: Tones = ['#e8a868', '#a85a20', '#5e230b'];

export const caveSymbols = {
  // The gems come first so that the cart hides their lower parts. At scale 0.4 a field of 256
  // shrinks to about 102, so the ruby's reaches down to y 138, while the rim of the cart starts at
  // 102. Both hubs are one path, made by joining the path data of two ovals.
  cart: () =>
    at(28, 36, 0.4, gems.ruby()) +
    at(128, 36, 0.4, gems.emerald()) +
    at(68, 8, 0.48, gems.diamond()) +
    solid([
      { d: 'M30 116H226L202 202H54z', c: WOOD, soft: 6 },
      { d: box(18, 102, 220, 26, 10), c: METAL, soft: 3, seam: 5 },
      ...[82, 174].map((x) => ({ d: oval(x, 206, 29), c: IRON, round: true as const, seam: 6 })),
    ]) +
    path(oval(82, 206, 8) + oval(174, 206, 8), { fill: INK }),
  // At the middle the curved head runs from about y 34 to 71. The metal block from 24 to 84 is
  // listed after it and covers the place where it crosses the handle.
  pickaxe: () =>
    turn(
      36,
      128,
      128,
      solid([
        { d: box(114, 30, 28, 226, 13), c: WOOD, dir: [0, 0, 1, 0], soft: 3 },
        { d: 'M8 96Q128 -28 248 96Q128 46 8 96z', c: IRON, soft: 5, seam: 6 },
        { d: box(106, 24, 44, 60, 9), c: METAL, soft: 3, seam: 5 },
      ]),
    ) + glint(222, 96, 22),
  helmet: () =>
    solid([
      { d: 'M36 176C30 20 226 20 220 176z', c: ['#fff08a', '#ffbe1c', '#e07406'], round: true, soft: 7 },
      { d: 'M12 186Q128 140 244 186Q246 206 226 206Q128 182 30 206Q10 206 12 186z', c: METAL, soft: 3, seam: 6 },
      { d: oval(128, 116, 42), c: IRON, soft: 3, seam: 6 },
      { d: oval(128, 116, 29), c: ['#ffffff', '#e0fbff', '#8fe6ff'], round: true, soft: 2, seam: 4 },
    ]) +
    halo(128, 116, 70, '#ffffff', 0.7) +
    glint(140, 104, 26),
  // The fuse is painted before the sticks, so its lower end at 140, 66 disappears behind the
  // tilted middle stick. The sticks are 46 wide and start 47 apart; the middle one starts 10
  // higher. The const assertion keeps dir a tuple of four numbers instead of a plain number array.
  dynamite: () =>
    line('M140 66Q150 20 196 34', INK, 14) +
    line('M140 66Q150 20 196 34', '#ffe8b8', 6) +
    turn(
      16,
      128,
      140,
      solid([
        ...[58, 152, 105].map((x) => ({
          d: box(x, x === 105 ? 58 : 68, 46, 166, 14),
          c: ['#ff9c8c', '#f2344a', '#8a0430'],
          dir: [0, 0, 1, 0] as const,
          seam: 5,
        })),
        ...[100, 178].map((y) => ({ d: box(52, y, 152, 20, 7), c: METAL, soft: 2, seam: 5 })),
      ]),
    ) +
    halo(200, 34, 36, '#ffb02e', 1) +
    each(2, (i) => turn(45 * i, 200, 34, glint(200, 34, 26 - 8 * i))),
};
