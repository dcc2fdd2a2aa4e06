/** What stands in several sceneries, on 0, 0. */

import { darker } from '../colours.ts';
import { box, oval } from '../shapes.ts';
import { at, each, type Svg, turn } from '../svg.ts';
import type { Painter } from './painter.ts';

export const fir = (p: Painter, distance = 0): Svg =>
  p.flat(box(-7, -30, 14, 36), '#6a3c20', distance) +
  each(4, (i) =>
    at(0, -18 - i * 36, 1 - i * 0.2, p.shaded('M0 -78Q22 -30 62 0Q30 10 0 4Q-30 10 -62 0Q-22 -30 0 -78z', '#1c8448', distance)),
  );

export const rock = (p: Painter, natural = '#8c88a0'): Svg =>
  p.shaded('M-60 4L-52 -32L-22 -58L24 -52L54 -24L62 4z', natural) + p.flat('M24 -52L54 -24L62 4H4L12 -28z', darker(natural, 0.5), 0, 0.4);

export const grass = (p: Painter, natural: string): Svg =>
  p.shaded('M-22 6Q-24 -30 -42 -54Q-16 -36 -10 -12Q-12 -50 -4 -84Q6 -48 6 -14Q16 -46 38 -64Q22 -30 22 6z', natural);

/** The leaves of a palm, which hang round the top of its trunk. */
export const palmLeaves = (p: Painter): Svg =>
  [-160, -125, -80, -45, 0, 35, 140, 175]
    .map((degrees) =>
      turn(
        degrees,
        0,
        0,
        p.shaded('M0 0C40 -52 116 -44 156 24L128 6L122 22L98 -2L88 14L66 -6L52 8z', degrees % 20 ? '#2cb048' : '#1c8c44'),
      ),
    )
    .join('');

export function fern(p: Painter, natural = '#2ca048'): Svg {
  const leaflets = each(8, (i) =>
    at(0, -22 - i * 16, 1 - i * 0.1, p.shaded('M0 6Q-18 6 -32 -14Q-12 -14 0 -6Q12 -14 32 -14Q18 6 0 6z', natural)),
  );
  return [-62, 62, -32, 32, 0].map((degrees) => turn(degrees, 0, 0, p.stroke('M0 0V-146', darker(natural, 0.3), 3), leaflets)).join('');
}

/** A gabled house, 130 wide. */
export function house(p: Painter, wall: string, roof: string, high: number, distance = 0): Svg {
  const pane = (x: number, y: number) =>
    p.flat(box(x - 13, y - 17, 26, 34, 4), '#fff8ec', distance) +
    (p.theme.night > 0.3 ? p.lamp(box(x - 9, y - 13, 18, 26, 2), x, y, 28) : p.shaded(box(x - 9, y - 13, 18, 26, 2), '#3c78b8', distance));
  return (
    p.flat(box(24, -high - 66, 16, 50), darker(roof, 0.2), distance) +
    p.shaded(`M-65 4V${-high}L0 ${-high - 66}L65 ${-high}V4z`, wall, distance) +
    p.stroke(`M-70 ${4 - high}L0 ${-high - 68}L70 ${4 - high}`, roof, 14, distance) +
    pane(0, -high - 14) +
    each(Math.floor((high - 50) / 54), (floor) => pane(-30, 36 - high + floor * 54) + pane(30, 36 - high + floor * 54)) +
    p.flat('M-15 4V-34a15 15 0 0 1 30 0V4z', '#6a3418', distance)
  );
}

export const barrel = (p: Painter): Svg =>
  p.rounded('M-26 0Q-40 -38 -26 -76H26Q40 -38 26 0z', '#b06c30') +
  p.stroke('M-31 -18H31M-31 -58H31', '#44405c', 5) +
  p.flat(oval(0, -76, 26, 5), '#6a3c18');

/** A shelf 230 wide with Noto icons on it. */
export const shelf = (p: Painter, ...props: readonly string[]): Svg =>
  props.map((name, i) => at((i - (props.length - 1) / 2) * 72, 0, 1, p.prop(name, 68))).join('') +
  p.flat(box(-115, 10, 230, 12), '#200c20', 0, 0.3) +
  p.shaded(`${box(-118, 0, 236, 13, 3)}M-90 13h12v26zM90 13h-12v26z`, '#b0682c');

export const festive = ['#f0384c', '#ffc42e', '#2c9cf0', '#3cc85c', '#f060c0'];
