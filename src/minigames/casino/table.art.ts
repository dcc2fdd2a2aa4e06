/** The hall, and what lies on its tables. */

import { darker, INK, lighter } from '../../../assets/draw/colours.ts';
import { textPath } from '../../../assets/draw/letters.ts';
import { glint, halo, rays } from '../../../assets/draw/light.ts';
import { box, oval, poly, ring, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, group, lin, line, path, rad, type Stop, type Svg, turn } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import type { suitNames } from './cards.ts';
import { numberColorMap, wheelNumbers } from './places.ts';

const gold = '#f2c14e';

/** Curtains, their lights and a fan of gold: 1600 × 1600, its middle counts. */
export function hall(): Svg {
  const fold = (i: number) =>
    path(`M${i * 100} 0h100q-16 500 0 1010h-100q16 -500 0 -1010z`, {
      fill: lin(['#3c0d2c', ['#a11c4e', 0.45], ['#c2305f', 0.55], '#3c0d2c'], [0, 0, 1, 0]),
    });
  const swag = (x: number) =>
    path(`M${x} 0Q${x + 200} 230 ${x + 400} 0z`, { fill: lin(['#d8406c', '#7c1240']), stroke: gold, 'stroke-width': 7 }) +
    each(9, (i) => path(oval(x + 40 + i * 40, 8 + 112 * (1 - ((i - 4) / 4.6) ** 2), 7), { fill: gold }));
  const fan = each(13, (i) =>
    turn(
      -90 + i * 15,
      800,
      1010,
      path('M800 1010L766 410h68z', {
        fill: lin([
          [gold, 0, 0],
          [i % 2 ? gold : '#ffe08a', 1, 0.6],
        ]),
      }),
    ),
  );
  return (
    path(box(0, 0, 1600, 1600), { fill: '#3c0d2c' }) +
    each(16, fold) +
    path(box(0, 0, 1600, 1600), {
      fill: rad(
        [
          ['#12041c', 0, 0],
          ['#12041c', 0.55, 0.25],
          ['#12041c', 1, 0.8],
        ],
        [0.5, 0.45, 0.65],
      ),
    }) +
    rays(800, 1010, 780, 26, '#ffdc8a', 0.16) +
    fan +
    each(4, (i) => swag(i * 400)) +
    [250, 1350].map((x) => halo(x, 300, 210, '#ffcf70', 0.75)).join('') +
    path(box(0, 1000, 1600, 600), { fill: lin(['#2c0a24', '#12041c']) }) +
    halo(800, 1060, 900, '#ff9a4a', 0.3, 120)
  );
}

/** Cloth within a rim of wood and brass; it stretches. */
export const felt = (tones: readonly Stop[]) => (): Svg =>
  path(box(3, 3, 234, 234, 54), { fill: lin(['#b8622a', '#7c3410', '#3c1404']), stroke: INK, 'stroke-width': 6 }) +
  path(box(50, 8, 140, 8, 4), { fill: '#ffd8a0', opacity: 0.3 }) +
  path(box(21, 21, 198, 198, 40), { fill: lin(['#fff0a8', gold, '#8c5208']) }) +
  path(box(26, 26, 188, 188, 36), { fill: rad(tones, [0.5, 0.4, 0.8]) }) +
  path(box(34, 34, 172, 172, 30), { fill: 'none', stroke: '#ffffff', 'stroke-width': 2, 'stroke-opacity': 0.25 });

/** Panels of dark wood below the felt, in its shadow: 300 high. */
export function front(width: number): Svg {
  const panels = Math.round(width / 190);
  const panel = (width - 60) / panels;
  return (
    path(box(3, 0, width - 6, 320), { fill: lin(['#7c3410', '#4c1c08', '#2c0c08']), stroke: INK, 'stroke-width': 6 }) +
    each(panels, (i) =>
      path(box(42 + i * panel, 84, panel - 24, 172, 12), {
        fill: lin(['#3c1408', '#6c2c10']),
        stroke: gold,
        'stroke-width': 4,
        'stroke-opacity': 0.75,
      }),
    ) +
    path(box(0, 0, width, 110), {
      fill: lin([
        ['#12041c', 0.3, 0.85],
        ['#12041c', 1, 0],
      ]),
    })
  );
}

/** Points down at a wedge of the wheel, 70 × 66. */
export const pointer = (): Svg =>
  solid([{ d: 'M10 5H60Q68 5 64 13L41 57Q35 66 29 57L6 13Q2 5 10 5z', c: ['#fff6b8', '#ffcf3f', '#c86a04'], soft: 4 }], { line: 8 });

/** One place of a table; it stretches. */
export const place = (tones: readonly Stop[]) => (): Svg =>
  path(box(2, 2, 60, 60, 9), { fill: lin(tones), stroke: '#fff4d0', 'stroke-width': 2.5, 'stroke-opacity': 0.85 }) +
  path(box(5, 5, 54, 17, 6), { fill: '#ffffff', opacity: 0.16 });
/** Round a place that has won; it stretches. */
export const lit = (): Svg =>
  path(box(5, 5, 54, 54, 9), { fill: '#fff3a0', opacity: 0.35 }) +
  path(box(4, 4, 56, 56, 10), { fill: 'none', stroke: '#ffb020', 'stroke-width': 9, opacity: 0.5 }) +
  path(box(4, 4, 56, 56, 10), { fill: 'none', stroke: '#fff6c0', 'stroke-width': 4.5 });

/** A chip from above, 100 × 100. */
export const chip =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    solid([{ d: oval(50, 50, 44), c: [light, full, dark], round: true }], { line: 8, soft: 3 }) +
    each(8, (i) => turn(i * 45, 50, 50, path('M42 7.5Q50 5 58 7.5L56 21Q50 19 44 21z', { fill: '#fffdf0' }))) +
    path(oval(50, 50, 28), { fill: lin([lighter(full, 0.2), dark]), stroke: '#fffdf0', 'stroke-width': 3 }) +
    path(star(50, 50, 5, 18, 8.5), { fill: lin(['#fff6c0', '#ffc52e', '#d87a08']), stroke: darker(dark, 0.3), 'stroke-width': 2 });

const stackColours = [
  ['#ff8aa0', '#e8284c', '#8c0828'],
  ['#8ab4ff', '#3468e8', '#102c8c'],
  ['#8af0c0', '#12b07a', '#045840'],
] as const;
/** Three piles of chips, 190 × 130. */
export const chips = (): Svg => {
  const pile = (x: number, y: number, many: number, [light, full, dark]: (typeof stackColours)[number]) =>
    each(many, (i) => {
      const top = y - i * 12;
      return (
        solid(
          [
            { d: `M${x - 34} ${top}v12a34 14 0 0 0 68 0v-12z`, c: [full, dark], dir: [0, 0, 1, 0] },
            { d: oval(x, top, 34, 14), c: [light, full], seam: 3 },
          ],
          { line: 7, soft: 2, drop: i === 0 },
        ) +
        [-22, 0, 22].map((dx) => path(box(x + dx - 4, top + 12 - Math.abs(dx) / 6, 8, 9, 2), { fill: '#fffdf0' })).join('') +
        path(oval(x, top, 20, 8), { fill: 'none', stroke: '#fffdf0', 'stroke-width': 2.5 })
      );
    });
  return pile(48, 96, 5, stackColours[1]) + pile(142, 98, 4, stackColours[2]) + pile(95, 110, 7, stackColours[0]);
};

const pocketColours = { red: ['#ff5a5a', '#b8101c'], black: ['#4a3c5c', '#140c1e'], green: ['#38e09a', '#047048'] } as const;
const sector = 360 / wheelNumbers.length;

const numeral = (text: string): Svg => {
  const d = textPath(text, 280, 50, 30);
  return line(d, '#1a0820', 6) + path(d, { fill: '#ffffff' });
};

/** The part of the wheel that turns, 560 × 560. */
export function disc(): Svg {
  const wedge = (i: number, from: number, to: number) => {
    const [a, b] = [-0.5, 0.5].map((side) => ((i + side) * sector * Math.PI) / 180) as [number, number];
    const point = (angle: number, r: number) => `${280 + r * Math.sin(angle)} ${280 - r * Math.cos(angle)}`;
    return `M${point(a, from)}L${point(a, to)}A${to} ${to} 0 0 1 ${point(b, to)}L${point(b, from)}A${from} ${from} 0 0 0 ${point(a, from)}z`;
  };
  return (
    path(oval(280, 280, 278), { fill: lin(['#fff0a8', gold, '#7c4606']), stroke: INK, 'stroke-width': 5 }) +
    wheelNumbers
      .map((number, i) => {
        const colours = pocketColours[numberColorMap.get(number)!.name];
        return (
          path(wedge(i, 186, 270), { fill: colours[0], stroke: gold, 'stroke-width': 2.5 }) +
          path(wedge(i, 126, 186), { fill: colours[1], stroke: gold, 'stroke-width': 2.5 }) +
          turn(i * sector, 280, 280, numeral(String(number)))
        );
      })
      .join('') +
    path(oval(280, 280, 186), { fill: 'none', stroke: gold, 'stroke-width': 5 }) +
    path(oval(280, 280, 126), { fill: rad(['#d8843c', '#8c4314', '#481a04'], [0.4, 0.35, 0.75]), stroke: gold, 'stroke-width': 6 }) +
    each(8, (i) =>
      turn(i * 45, 280, 280, path('M280 280L268 168Q280 156 292 168z', { fill: lin(['#fff0a8', gold, '#a8660c']), opacity: 0.85 })),
    ) +
    solid(
      [
        { d: oval(280, 280, 48), c: METAL, round: true },
        { d: oval(280, 280, 22), c: ['#fffbe0', '#ffd24a', '#c87a0c'], round: true, seam: 4 },
      ],
      { line: 7 },
    )
  );
}

/** The bowl in which it turns, with the rim on which the ball runs: 680 × 680. */
export const bowl = (): Svg =>
  solid([{ d: oval(340, 340, 330), c: ['#c8702c', '#84380e', '#401604'], round: [0.4, 0.3, 0.8] }], { line: 12 }) +
  path(oval(340, 340, 316), { fill: 'none', stroke: gold, 'stroke-width': 5 }) +
  path(oval(340, 340, 300), { fill: rad(['#5c2408', ['#7c3410', 0.86], '#2c0e02'], [0.5, 0.5, 0.5]) }) +
  ring(340, 340, 8, 306)
    .map(([x, y], i) =>
      turn(
        i * 45,
        x,
        y,
        path(
          poly([
            [x, y - 15],
            [x + 7, y],
            [x, y + 15],
            [x - 7, y],
          ]),
          { fill: lin(['#fffbe0', gold, '#a8660c']), stroke: INK, 'stroke-width': 2 },
        ),
      ),
    )
    .join('');

export const ball = (): Svg =>
  path(oval(22, 25, 15, 13), { fill: '#000', opacity: 0.4 }) +
  path(oval(20, 20, 15), { fill: rad(['#ffffff', '#f0ecff', '#9c8cc0'], [0.35, 0.3, 0.8]), stroke: '#3c2c5c', 'stroke-width': 2 }) +
  glint(15, 14, 7);

// --- dice -------------------------------------------------------------------------------------------------------

type Vector = readonly [x: number, y: number, z: number];
const pips: readonly (readonly (readonly [number, number])[])[] = [
  [[0, 0]],
  [[-1, -1], [1, 1]],
  [[-1, -1], [0, 0], [1, 1]],
  [[-1, -1], [1, -1], [-1, 1], [1, 1]],
  [[-1, -1], [1, -1], [0, 0], [-1, 1], [1, 1]],
  [[-1, -1], [1, -1], [-1, 0], [1, 0], [-1, 1], [1, 1]],
]; // prettier-ignore
/** Each face with two of its edges; opposite ones add up to 7. */
const sides: readonly { readonly face: number; readonly u: Vector; readonly v: Vector }[] = [
  { face: 1, u: [1, 0, 0], v: [0, 0, 1] },
  { face: 6, u: [1, 0, 0], v: [0, 0, -1] },
  { face: 2, u: [1, 0, 0], v: [0, 1, 0] },
  { face: 5, u: [-1, 0, 0], v: [0, 1, 0] },
  { face: 3, u: [0, 0, -1], v: [0, 1, 0] },
  { face: 4, u: [0, 0, 1], v: [0, 1, 0] },
];
const cross = (a: Vector, b: Vector): Vector => [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]];
const spun = ([x, y, z]: Vector, [pitch, yaw, roll]: Vector): Vector => {
  const [cx, sx, cy, sy, cz, sz] = [pitch, yaw, roll].flatMap((degrees) => [
    Math.cos((degrees * Math.PI) / 180),
    Math.sin((degrees * Math.PI) / 180),
  ]) as [number, number, number, number, number, number];
  const [x1, y1] = [x * cz - y * sz, x * sz + y * cz];
  const [x2, z2] = [x1 * cy + z * sy, -x1 * sy + z * cy];
  return [x2, y1 * cx - z2 * sx, y1 * sx + z2 * cx];
};
/** How the die lies when a face looks up. */
const lying: readonly Vector[] = [[0, 0, 0], [90, 0, 0], [0, 0, -90], [0, 0, 90], [-90, 0, 0], [180, 0, 0]]; // prettier-ignore
const seenFromAbove: Vector = [64, 0, 0];

/** A die as the player sees it, on a field of 128: turned first, then seen from above. */
function die(turned: readonly Vector[]): Svg {
  const see = (v: Vector) => turned.reduce(spun, v);
  const half = 37;
  const shown = sides
    .map(({ face, u, v }) => ({ face, u: see(u), v: see(v) }))
    .map((side) => ({ ...side, normal: cross(side.u, side.v) }))
    .filter(({ normal }) => normal[2] < -0.02);
  const corner = (n: Vector, u: Vector, v: Vector, a: number, b: number) =>
    [64 + half * (-n[0] + a * u[0] + b * v[0]), 64 + half * (-n[1] + a * u[1] + b * v[1])] as const;
  const outline = (side: (typeof shown)[number]) =>
    poly(
      [
        [-1, -1],
        [1, -1],
        [1, 1],
        [-1, 1],
      ].map(([a, b]) => corner([-side.normal[0], -side.normal[1], 0], side.u, side.v, a!, b!)),
    );
  return (
    solid(
      shown.map((side) => ({
        d: outline(side),
        c: -side.normal[2] > 0.7 ? ['#ffffff', '#fff4e4'] : side.normal[0] > 0 ? ['#e8d4dc', '#c0a4b8'] : ['#f8e8ec', '#dcc4d0'],
        soft: 5,
      })),
      { line: 11 },
    ) +
    shown
      .map(({ face, u, v, normal }) => {
        const [x, y] = corner([-normal[0], -normal[1], 0], u, v, 0, 0);
        const matrix = [u[0], u[1], v[0], v[1], x, y].map((value) => value.toFixed(3)).join(' ');
        const dots = pips[face - 1]!.map(([a, b]) =>
          path(oval(a * 20, b * 20, face === 1 ? 14 : 8.6), { fill: face === 1 || face === 4 ? '#e0204c' : '#2c1030' }),
        ).join('');
        return group({ transform: `matrix(${matrix})` }, dots);
      })
      .join('')
  );
}
export const dieFace = (face: number) => (): Svg => die([lying[face - 1]!, [0, 18, 0], seenFromAbove]);
export const dieTumbling = (i: number) => (): Svg => die([[i * 47 + 20, i * 83 + 30, i * 31 + 12]]);

/** The plate and the glass under which the dice are shaken: 420 × 300. */
export const plate = (): Svg =>
  solid(
    [
      { d: 'M20 196v22a190 62 0 0 0 380 0v-22z', c: METAL, dir: [0, 0, 1, 0] },
      { d: oval(210, 196, 190, 62), c: ['#b83060', '#7c1040', '#44042c'], round: [0.5, 0.3, 0.7], seam: 7 },
    ],
    { line: 11 },
  ) + path(oval(210, 196, 162, 50), { fill: 'none', stroke: gold, 'stroke-width': 4 });
export const dome = (): Svg =>
  path('M36 196Q36 20 210 20Q384 20 384 196A174 56 0 0 1 36 196z', {
    fill: lin([
      ['#ffffff', 0, 0.5],
      ['#c8ecff', 0.4, 0.14],
      ['#c8ecff', 1, 0.3],
    ]),
    stroke: '#eefaff',
    'stroke-width': 6,
    'stroke-opacity': 0.85,
  }) +
  path('M78 150Q86 62 160 44Q112 86 104 160z', { fill: '#ffffff', opacity: 0.65 }) +
  solid([{ d: oval(210, 16, 17), c: METAL, round: true }], { line: 7 });

// --- cards ------------------------------------------------------------------------------------------------------

/** 120 × 168 */
export const card = (): Svg =>
  path(box(3, 3, 114, 162, 13), { fill: lin(['#ffffff', '#f4ecf8']), stroke: INK, 'stroke-width': 5 }) +
  path(box(9, 9, 102, 150, 8), { fill: 'none', stroke: '#dcc8e8', 'stroke-width': 2 });
export const cardBack = (): Svg =>
  path(box(3, 3, 114, 162, 13), { fill: '#fffaf0', stroke: INK, 'stroke-width': 5 }) +
  path(box(11, 11, 98, 146, 8), { fill: lin(['#e83c6c', '#980c44']), stroke: gold, 'stroke-width': 3 }) +
  each(5, (column) =>
    each(7, (row) =>
      path(
        poly([
          [20 + column * 20, 16 + row * 20],
          [28 + column * 20, 26 + row * 20],
          [20 + column * 20, 36 + row * 20],
          [12 + column * 20, 26 + row * 20],
        ]),
        { fill: 'none', stroke: '#ffb0c8', 'stroke-width': 1.5, opacity: 0.8 },
      ),
    ),
  ) +
  path(oval(60, 84, 25), { fill: '#7c0838', stroke: gold, 'stroke-width': 3 }) +
  path(star(60, 84, 5, 18, 8), { fill: gold });

const suits: Readonly<Record<(typeof suitNames)[number], string>> = {
  spade: 'M32 4Q34 18 52 32Q60 46 46 50Q38 51 34 45Q34 55 42 60H22Q30 55 30 45Q26 51 18 50Q4 46 12 32Q30 18 32 4z',
  heart: 'M32 58Q4 38 6 20Q10 4 24 8Q30 10 32 18Q34 10 40 8Q54 4 58 20Q60 38 32 58z',
  club: `${oval(32, 18, 13)}${oval(18, 36, 13)}${oval(46, 36, 13)}M29 30h6Q34 52 43 60H21Q30 52 29 30z`,
  diamond: 'M32 3L54 32L32 61L10 32z',
};
/** 64 × 64, in the order of a pack. */
export const suit = (name: keyof typeof suits) => (): Svg =>
  path(suits[name], { fill: lin(name === 'heart' || name === 'diamond' ? ['#ff4a6c', '#c00c34'] : ['#4c3c64', '#1a0c2c']) });
/** 60 × 60, white, so that scenes can colour it. */
export const rank = (name: string) => (): Svg => path(textPath(name, 30, 30, 54, { max: 58 }), { fill: '#ffffff' });

/** What the dealer says stands in it; it stretches, and points to the left. */
export const bubble = (): Svg =>
  solid([{ d: `${box(26, 4, 130, 92, 26)}M40 44L40 72L6 70z`, c: ['#ffffff', '#fff6e4', '#f0dcc8'], high: 0.3 }], { line: 9, soft: 3 });

/** An eighth of a wheel with a radius of 260, its point at the bottom: 200 × 260. */
export const wedge =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg => {
    const [x, y] = [260 * Math.sin(Math.PI / 8), 260 - 260 * Math.cos(Math.PI / 8)];
    const outline = `M100 260L${100 - x} ${y}A260 260 0 0 1 ${100 + x} ${y}z`;
    return (
      path(outline, { fill: lin([light, full, dark]), stroke: gold, 'stroke-width': 5 }) + path(star(100, 30, 5, 10, 5), { fill: gold })
    );
  };
