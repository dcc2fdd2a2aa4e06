/** A die with eight faces, cut from a gem, and the vault that keeps it. */

import { darker, INK, lighter, mix } from '../../../../assets/draw/colours.ts';
import { glint, halo, rays } from '../../../../assets/draw/light.ts';
import { box, oval, poly, ring } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';
import { sum } from '../../../runtime/numbers.ts';

type Vector = readonly [x: number, y: number, z: number];
const dot = (a: Vector, b: Vector) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
const cross = (a: Vector, b: Vector): Vector => [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]];
const long = (v: Vector, length = 1): Vector => {
  const scale = length / Math.hypot(...v);
  return [v[0] * scale, v[1] * scale, v[2] * scale];
};

/** One face looks at the player, with a corner above. */
const front = long([1, 1, 1]);
const up = long([-1, 2, -1]);
const right = cross(up, front);
const lamp = long([-0.45, 0.7, 0.55]);
const tumbles = long([0.8, 0.35, -0.5]);

/** Turned about the axis round which it tumbles, as the player sees it. */
function seen(corner: Vector, degrees: number): Vector {
  const v: Vector = [dot(corner, right), dot(corner, up), dot(corner, front)];
  const angle = (degrees * Math.PI) / 180;
  const [cos, sin, along, side] = [Math.cos(angle), Math.sin(angle), dot(tumbles, v), cross(tumbles, v)];
  return [0, 1, 2].map((i) => v[i]! * cos + side[i]! * sin + tumbles[i]! * along * (1 - cos)) as unknown as Vector;
}

export const gems = {
  emerald: ['#c8ffdc', '#1cc484', '#057048', '#033c30'],
  ruby: ['#ffd0dc', '#f0305c', '#980c40', '#4c0428'],
};
type Tones = (typeof gems)['emerald'];

/** On a field of 400. */
export function die([light, full, dark, deep]: Tones, degrees = 0): Svg {
  const sides = [1, -1];
  const faces = sides.flatMap((x) =>
    sides.flatMap((y) =>
      sides.map(
        (z) =>
          [
            [x, 0, 0],
            [0, y, 0],
            [0, 0, z],
          ] as const,
      ),
    ),
  );
  const shown = faces
    .map((corners) => corners.map((corner) => seen(corner, degrees)) as [Vector, Vector, Vector])
    .map((corners) => ({ corners, normal: long([0, 1, 2].map((i) => sum(corners.map((v) => v[i]!))) as unknown as Vector) }))
    .filter(({ normal }) => normal[2] > 0.01)
    .map(({ corners, normal }) => ({
      d: poly(corners.map(([x, y]) => [200 + 218 * x, 200 - 218 * y])),
      bright: Math.max(0, dot(normal, lamp)),
    }));
  return (
    solid(
      shown.map(({ d, bright }) => ({
        d,
        c: [mix(full!, light!, bright * 0.75), mix(dark!, full!, bright), mix(deep!, dark!, bright)],
        dir: [0.2, 0, 0.7, 1] as const,
        soft: 6,
      })),
      { line: 22 },
    ) +
    shown.map(({ d }) => line(d, INK, 13) + line(d, '#e08a12', 8) + line(d, '#ffe27a', 3.5)).join('') +
    (degrees === 0 ? glint(262, 116, 26) + glint(118, 262, 13) : '')
  );
}

const steel = ['#eef6ff', '#a8bcd8', '#5c7098', '#2c3a64'];

/**
 * Lockers from wall to wall, and a round door whose light falls on what stands before it: 1600 × 1600, its middle counts. The door may
 * be smaller, with its middle at `y`.
 */
export function vault({ door = 1, y = 790 } = {}): Svg {
  const locker = (x: number, y: number) =>
    path(box(x + 4, y + 4, 112, 72, 8), { fill: lin(['#31507c', '#22386a', '#182850']), stroke: '#0c1638', 'stroke-width': 4 }) +
    path(box(x + 44, y + 18, 32, 10, 3) + oval(x + 60, y + 50, 6), { fill: '#f0b43c', opacity: 0.75 });
  const bolt = ([x, y]: readonly [number, number]) =>
    path(oval(x, y, 15), { fill: rad(['#ffffff', steel[1]!, steel[3]!], [0.36, 0.3, 0.7]), stroke: '#1c2448', 'stroke-width': 4 });
  const floor = (y: number) =>
    path(box(0, y, 1600, 1600 - y), { fill: lin(['#4a2c84', '#2a1458', '#140838']) }) +
    each(21, (i) => line(`M${800 + (i - 10) * 90} ${y}L${800 + (i - 10) * 260} 1600`, '#8a5cd0', 3, { opacity: 0.35 })) +
    each(5, (i) => line(`M0 ${y + 18 + i * i * 34}H1600`, '#8a5cd0', 3, { opacity: 0.3 }));
  return (
    path(box(0, 0, 1600, 1600), { fill: '#101c40' }) +
    each(14, (column) => each(16, (row) => locker(column * 120 - 40, row * 80 - 12))) +
    path(box(0, 0, 1600, 1600), {
      fill: rad(
        [
          ['#0a1030', 0, 0],
          ['#0a1030', 0.6, 0.25],
          ['#0a1030', 1, 0.85],
        ],
        [0.5, 0.5, 0.6],
      ),
    }) +
    floor(1094) +
    at(
      800 - 800 * door,
      y - 790 * door,
      door,
      path(oval(800, 800, 424), { fill: '#0a1030', opacity: 0.55 }) +
        path(oval(800, 790, 404), { fill: lin([steel[0]!, steel[1]!, steel[2]!, steel[3]!]), stroke: '#141c40', 'stroke-width': 10 }) +
        path(oval(800, 790, 352), {
          fill: lin([steel[2]!, steel[3]!, '#1a2450']),
          stroke: '#fff',
          'stroke-width': 3,
          'stroke-opacity': 0.5,
        }) +
        ring(800, 790, 20, 378).map(bolt).join('') +
        path(oval(800, 790, 318), {
          fill: rad(['#fff6c8', '#ffc83c', '#d8680c', '#6c1c18'], [0.5, 0.5, 0.62]),
          stroke: '#f6c04a',
          'stroke-width': 9,
        }) +
        rays(800, 790, 318, 18, '#fff8d8', 0.55) +
        halo(800, 1120, 420, '#ffb838', 0.5, 70),
    )
  );
}

/** A velvet stand with a golden rim, 520 × 150. */
export const stand = (): Svg =>
  solid([
    { d: 'M22 58V88A238 50 0 0 0 498 88V58z', c: METAL, dir: [0, 0, 1, 0] },
    { d: oval(260, 58, 238, 50), c: ['#7c8cff', '#3a38c8', '#1c1468'], round: [0.5, 0.3, 0.7], seam: 6 },
  ]) + each(11, (i) => path(oval(50 + i * 42, 72 + 48 * Math.sqrt(1 - ((i * 42 - 210) / 238) ** 2), 5.5), { fill: '#fffbe0' }));

/** A steel plate for rules and numbers; it stretches. */
export const plate = (): Svg =>
  path(box(4, 4, 88, 88, 20), { fill: lin([darker('#3a5c9c', 0.1), '#1c3068', '#101c48']), stroke: INK, 'stroke-width': 7 }) +
  path(box(7, 7, 82, 82, 17), {
    fill: 'none',
    stroke: lin([lighter(steel[0]!, 0.3), steel[1]!, steel[2]!, steel[1]!]),
    'stroke-width': 5,
  }) +
  [
    [17, 17],
    [79, 17],
    [17, 79],
    [79, 79],
  ]
    .map(([x, y]) => path(oval(x!, y!, 3.6), { fill: '#e8f0ff', stroke: '#24345c', 'stroke-width': 1.5 }))
    .join('');

/** Around what a joker makes greater; it stretches. */
export const goldBorder = (): Svg =>
  path(box(9, 9, 78, 78, 16), { fill: 'none', stroke: '#ffd84a', 'stroke-width': 15, opacity: 0.35 }) +
  path(box(9, 9, 78, 78, 16), { fill: 'none', stroke: lin(['#fffbe0', '#ffd84a', '#e08a14', '#fff0a0']), 'stroke-width': 7 });

/** Lights up when an extra win falls, on a field of 200. */
export const badge = (): Svg =>
  rays(100, 100, 100, 14, '#fff0a0', 0.7) +
  solid(
    [
      {
        d:
          ring(100, 100, 12, 78)
            .map(([x, y]) => oval(x, y, 17))
            .join('') + oval(100, 100, 78),
        c: METAL,
      },
    ],
    { line: 9 },
  ) +
  path(oval(100, 100, 62), { fill: rad(['#ff7a9c', '#e0244c', '#8c0834'], [0.4, 0.3, 0.8]), stroke: '#7a0430', 'stroke-width': 4 });
