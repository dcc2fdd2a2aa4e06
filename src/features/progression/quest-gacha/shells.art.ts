/*
 * Draws a shell, closed or open, as SVG text in the tones it is given. Both drawings are built
 * from the same fan, which is the front of the closed shell and the raised lid of the open one, so
 * a change to its outline alters both.
 */
import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, line, path, rad, type Svg, turn } from '../../../../assets/draw/svg.ts';

/**
 * Symmetrical about x = 128, the middle of the field.
 */
const fan =
  'M128 208C110 208 96 200 92 188C40 168 20 120 34 84C44 56 68 60 74 66C80 40 104 34 116 50C122 40 134 40 140 50C152 34 176 40 182 66C188 60 212 56 222 84C236 120 216 168 164 188C160 200 146 208 128 208z';
/**
 * Seven ribs spread from -51 to 51 about a point near the hinge. The middle one reaches up to 72
 * and the outer ones to 93, to stay within the rounded fan.
 */
const ribs = (colour: string): Svg =>
  each(7, (i) => turn((i - 3) * 17, 128, 200, line(`M128 190V${72 + Math.abs(i - 3) * 7}`, colour, 5, { opacity: 0.55 })));

/** A scallop on a field of 256, in one of the beach's colours. */
export const closedShell = (tones: readonly string[]): Svg =>
  solid([
    { d: 'M96 186H160L176 214Q128 232 80 214z', c: tones, soft: 4 },
    { d: fan, c: tones, soft: 8, seam: 6, round: [0.4, 0.25, 0.85] },
  ]) +
  ribs(INK) +
  glint(178, 84, 18);

/** Its lid stands up, and light comes out. */
export const openShell = (tones: readonly string[]): Svg =>
  halo(128, 140, 124, '#fff6c0', 0.9) +
  solid([
    { d: fan, c: tones, soft: 6 },
    { d: 'M26 170Q40 238 128 240Q216 238 230 170Q196 196 128 196Q60 196 26 170z', c: tones, soft: 6, seam: 7 },
  ]) +
  path(oval(128, 178, 92, 22), { fill: rad(['#fffdf0', '#ffd8e8', '#d88ab8'], [0.5, 0.3, 0.7]), stroke: INK, 'stroke-width': 5 }) +
  path(oval(128, 120, 66, 56), { fill: '#ffffff', opacity: 0.3 });

/**
 * Each row runs from pale to dark, the order in which solid receives them.
 */
export const shellTones = [
  ['#ffe0ec', '#ff7ab0', '#b82868'],
  ['#fff0b8', '#ffb02e', '#b85a0c'],
  ['#d8fff4', '#34c8b0', '#0c6c6c'],
] as const;
