import { COLOURS, INK, type Tones } from '../../../../assets/draw/colours.ts';
import { glint } from '../../../../assets/draw/light.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, poly, type Point } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, lin, line, path, rad, type Svg, within } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';
import type { BoxPieces } from '../../../framework/look/boxes.art.ts';
import type { PodType } from './theme.ts';

const tones = (name: keyof typeof COLOURS): Tones => COLOURS[name].slice(0, 3) as unknown as Tones;
const podTones: Readonly<Record<PodType, Tones>> = {
  BLUE: tones('blue'),
  PINK: ['#ffb0d8', '#ff3d9b', '#b01270'],
  GOLD: tones('gold'),
  ULTRA: ['#d8a0ff', '#8a2cf0', '#3c0c98'],
};

/** Small mirrors on a ball: narrower towards its rim, each with a light of its own. */
function mirrors(cx: number, cy: number, r: number, colour: Tones, [from, to]: readonly [number, number]): Svg {
  const [rows, columns] = [Math.round((to - from) / 17), 9];
  const onBall = (row: number, column: number): Point => {
    const latitude = ((from + ((to - from) * row) / rows) * Math.PI) / 180;
    const longitude = ((-90 + (180 * column) / columns) * Math.PI) / 180;
    return [cx + r * Math.cos(latitude) * Math.sin(longitude), cy + r * Math.sin(latitude)];
  };
  const lights = ['#ffffff', colour[0], '#fff2c0', colour[1], '#c8f4ff', colour[2], colour[0], colour[1]];
  const chance = random(11);
  return each(rows * columns, (i) => {
    const [row, column] = [Math.floor(i / columns), i % columns];
    const corners = [onBall(row, column), onBall(row, column + 1), onBall(row + 1, column + 1), onBall(row + 1, column)];
    return path(poly(corners), {
      fill: lights[Math.floor(chance() * lights.length)],
      stroke: INK,
      'stroke-width': 2,
      'stroke-opacity': 0.45,
    });
  });
}
/** Round, with the lamp above left. */
const roundness = () =>
  rad(
    [
      ['#fff', 0, 0.55],
      ['#fff', 0.35, 0],
      [INK, 0.7, 0],
      [INK, 1, 0.6],
    ],
    [0.34, 0.28, 0.8],
  );

/** On a field of 256. */
export function mirrorBall(colour: Tones = ['#ffe0fa', '#e87ad8', '#8a34b8']): Svg {
  const shape = oval(128, 140, 100);
  return (
    line(oval(128, 20, 13), INK, 14) +
    line(oval(128, 20, 13), '#ffcf3f', 6) +
    solid([{ d: shape, c: colour, soft: 4 }]) +
    within(shape, mirrors(128, 140, 100, colour, [-90, 90]), path(shape, { fill: roundness() })) +
    solid([{ d: box(108, 30, 40, 20, 8), c: METAL, soft: 3 }], { line: 8 }) +
    glint(84, 92, 26)
  );
}

/** A ball that opens: a bowl with lamps on its edge, and a lid of mirrors. */
function podPieces(colour: Tones): BoxPieces {
  const dome = 'M34 128C34 66 74 26 128 26C182 26 222 66 222 128z';
  const rim = box(24, 118, 208, 26, 13);
  return {
    inside: () =>
      path(oval(128, 128, 96, 26), { fill: lin(['#2c0840', '#6a1c80']), stroke: INK, 'stroke-width': 8 }) +
      path(oval(128, 132, 80, 17), { fill: lin(['#fffbd0', '#ffd24a', '#f08a10']) }),
    front: () =>
      solid([{ d: 'M34 132H222C222 190 182 228 128 228C74 228 34 190 34 132z', c: colour, soft: 7 }], { line: 11 }) +
      path('M62 156C70 190 92 208 120 212C96 196 84 180 80 156z', { fill: '#fff', opacity: 0.4 }) +
      solid([{ d: rim, c: METAL, soft: 3 }], { line: 10 }) +
      each(8, (i) => path(oval(42 + i * 24.5, 131, 6), { fill: i % 2 ? '#ffffff' : colour[1], stroke: INK, 'stroke-width': 2.5 })),
    lid: () =>
      solid([{ d: dome, c: colour, soft: 4 }], { line: 11 }) +
      within(dome, mirrors(128, 128, 102, colour, [-90, 0]), path(oval(128, 128, 102), { fill: roundness() })) +
      solid([{ d: box(106, 14, 44, 20, 8), c: METAL, soft: 3 }], { line: 8 }) +
      glint(82, 74, 22),
  };
}
export const pods = Object.fromEntries(Object.entries(podTones).map(([type, colour]) => [type.toLowerCase(), podPieces(colour)]));

/** Light that falls from the ceiling. */
export const beam = (width: number, height: number): Svg =>
  path(
    poly([
      [width * 0.46, 0],
      [width * 0.54, 0],
      [width, height],
      [0, height],
    ]),
    {
      fill: lin([
        ['#fff', 0, 0.85],
        ['#fff', 0.5, 0.28],
        ['#fff', 1, 0],
      ]),
    },
  );
