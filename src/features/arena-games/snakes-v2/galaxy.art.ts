import { darker, INK, lighter } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, ring, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, line, path, rad, type Svg, turn, within } from '../../../../assets/draw/svg.ts';

/** Three kinds of planet to stand on, on a field of 76. */
export const planets = { 0: '#58b8f0', 1: '#f088c0', 2: '#b088f8' } as const;
export const planet = (colour: string): Svg => {
  const ball = oval(38, 38, 31);
  return (
    halo(38, 38, 44, lighter(colour, 0.4), 0.5) +
    solid([{ d: ball, c: [lighter(colour, 0.55), colour, darker(colour, 0.55)], round: true, soft: 4 }], { line: 5, drop: false }) +
    within(
      ball,
      path(oval(24, 50, 8, 6), { fill: darker(colour, 0.35), opacity: 0.5 }),
      path(oval(50, 28, 6, 5), { fill: darker(colour, 0.35), opacity: 0.45 }),
      path(oval(52, 54, 5, 4), { fill: darker(colour, 0.35), opacity: 0.4 }),
    )
  );
};

/** The middle of the galaxy, 150 × 150: a sun of cheese. */
export const goal = (): Svg =>
  halo(75, 75, 75, '#fff0a0', 0.95) +
  solid(
    [
      { d: star(75, 75, 14, 62, 46), c: ['#fff8c0', '#ffc02e', '#f07808'], soft: 4 },
      { d: oval(75, 75, 42), c: ['#fffbe0', '#ffd84a', '#f09a14'], round: true, soft: 5, seam: 5 },
    ],
    { line: 7, drop: false },
  ) +
  path(oval(62, 66, 8), { fill: '#e08c10', opacity: 0.6 }) +
  path(oval(90, 84, 10), { fill: '#e08c10', opacity: 0.6 }) +
  path(oval(82, 58, 5), { fill: '#e08c10', opacity: 0.6 }) +
  glint(104, 44, 18);

/** Where a rocket has flown. */
export const trail = (): Svg =>
  line('M22 114C8 84 36 44 22 8', '#0c6484', 15, { opacity: 0.6 }) +
  line('M22 114C8 84 36 44 22 8', '#8cf4ff', 9, { 'stroke-dasharray': '1 16' });

/** A worm that lives in holes of space. */
export const worm = (): Svg => {
  const body = 'M22 114C-2 88 46 64 22 38C14 28 22 16 24 8';
  return line(body, INK, 25) + line(body, '#3cb84c', 18) + line(body, '#d0f868', 16, { 'stroke-dasharray': '2 16' });
};
/** It waits with an open mouth. */
export const wormHead = (): Svg =>
  solid([{ d: oval(36, 36, 30, 29), c: ['#c8f868', '#4cbc3c', '#14682c'], soft: 5 }], { line: 7, drop: false }) +
  path(oval(36, 48, 18, 13), { fill: '#5c0c34', stroke: INK, 'stroke-width': 3 }) +
  each(4, (i) =>
    path(
      poly([
        [22 + i * 7, 38],
        [29 + i * 7, 38],
        [25.5 + i * 7, 46],
      ]),
      { fill: '#ffffff' },
    ),
  ) +
  [22, 50]
    .map((x) => path(oval(x, 24, 9), { fill: '#ffffff', stroke: INK, 'stroke-width': 3 }) + path(oval(x, 27, 4), { fill: INK }))
    .join('');

/** A rabbit rides on a rocket, as one travels between the stars. */
export const rabbit = (): Svg =>
  at(48, -4, 0.62, noto('rabbit-face')) +
  // Without the stars round it.
  within('M-20 129H280V232L150 236V252H-20z', turn(36, 128, 186, at(20, 78, 0.84, noto('rocket'))));
export const helmet = (): Svg =>
  path(oval(128, 128, 116), {
    fill: rad([
      ['#ffffff', 0, 0],
      ['#b0f4ff', 0.75, 0.12],
      ['#7ce0ff', 1, 0.6],
    ]),
    stroke: '#e8ffff',
    'stroke-width': 7,
  }) + turn(-28, 128, 128, path(oval(88, 62, 38, 15), { fill: '#ffffff', opacity: 0.85 }));

/** A die that shows its number in a window; for counters and rules there is a star in it. */
export const die = (hasStar = false): Svg =>
  solid(
    [
      { d: box(26, 26, 204, 204, 52), c: ['#ffffff', '#e0e4ff', '#9c98e8'], soft: 10 },
      { d: oval(128, 128, 74), c: ['#5c44c8', '#2c1c84', '#180c54'], soft: 5, seam: 8 },
    ],
    { line: 13 },
  ) + (hasStar ? path(star(128, 130, 5, 54, 24), { fill: '#ffe46a', stroke: '#ffffff', 'stroke-width': 5 }) : '');

const sectorColours = ['#f0508c', '#3c98f0', '#ffb020', '#8c50e8', '#2cb86c', '#f07030'];
/** So many sectors, the first one under the pointer at its top; 440 × 440. */
export function wheel(sectors: number): Svg {
  const edge = ring(220, 220, sectors, 196, -90 - 180 / sectors);
  return (
    solid([{ d: oval(220, 220, 212), c: ['#fff6b8', '#ffcf3f', '#8a4206'], soft: 6 }], { line: 10 }) +
    each(sectors, (i) => {
      const [[x1, y1], [x2, y2]] = [edge[i]!, edge[(i + 1) % sectors]!];
      const colour = sectorColours[i % sectorColours.length]!;
      return path(`M220 220L${x1} ${y1}A196 196 0 0 1 ${x2} ${y2}z`, {
        fill: rad([lighter(colour, 0.35), colour, darker(colour, 0.3)]),
        stroke: '#fff0c0',
        'stroke-width': 5,
      });
    }) +
    solid([{ d: oval(220, 220, 34), c: ['#ffffff', '#ffd84a', '#e08414'], round: true, soft: 4 }], { line: 8, drop: false })
  );
}
export const pointer = (): Svg =>
  solid([{ d: 'M40 92L12 26Q10 6 40 6T68 26z', c: ['#ffb0a0', '#f2344a', '#8c0c34'], soft: 5 }], { line: 8 });
