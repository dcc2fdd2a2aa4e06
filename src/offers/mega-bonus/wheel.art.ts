/** A big wheel in a circus tent at night. */

import { darker, INK, lighter, type Tones, tones } from '../../../assets/draw/colours.ts';
import { GOLD } from '../../../assets/draw/letters.ts';
import { bevel, glint, shadow } from '../../../assets/draw/light.ts';
import { box, oval, poly, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, ink, lin, line, path, rad, radAt, round2 as n, type Svg, turn } from '../../../assets/draw/svg.ts';
import { metalEdge } from '../../../assets/draw/ui/surfaces.ts';

/** Cloth of two colours that runs together above the wheel. 1600 × 1600, seen from its middle. */
export const tent = ([light, dark]: readonly [string, string], night: string): Svg => {
  const stripes = 20;
  const stripe = (i: number) => {
    const edge = (at: number) => {
      const angle = ((at * 360) / stripes - 90) * (Math.PI / 180);
      return [800 + 1300 * Math.cos(angle), 800 + 1300 * Math.sin(angle)] as const;
    };
    return poly([[800, 800], edge(i - 0.5), edge(i + 0.5)]);
  };
  return (
    path(box(0, 0, 1600, 1600), { fill: dark }) +
    each(stripes, (i) => (i % 2 ? '' : path(stripe(i), { fill: light }))) +
    each(stripes, (i) => line(stripe(i), darker(dark, 0.3), 3, { opacity: 0.35 })) +
    path(box(0, 0, 1600, 1600), {
      fill: radAt(
        [
          ['#fff6c8', 0, 0.5],
          [light, 0.3, 0.2],
          [night, 0.62, 0.72],
          [night, 1, 0.97],
        ],
        800,
        800,
        1080,
      ),
    })
  );
};

/** The boards of the ring, on which wheel and treasure stand. 1600 × 420. */
export const floor = (): Svg =>
  path(box(0, 0, 1600, 420), { fill: lin(['#c47c40', ['#8a4c26', 0.2], '#3c1a18']) }) +
  each(25, (i) => line(`M${800 + (i - 12) * 74} 10L${800 + (i - 12) * 180} 420`, '#4a2010', 4, { opacity: 0.7 })) +
  path(box(0, 0, 1600, 14), { fill: lin(GOLD), stroke: INK, 'stroke-width': 5 });

/** A string of lamps that hangs in bows. Repeats sideways: 200 × 84. */
export const lamps = (): Svg => {
  const bow = 'M0 8Q100 84 200 8';
  const lampColours = ['#ffe25a', '#ff6a7c', '#7df0ff', '#ffe25a', '#9cff7c'];
  return (
    line(bow, '#1c0a30', 6) +
    line(bow, '#8a4206', 2.5) +
    each(5, (i) => {
      const part = (i + 0.5) / 5;
      const [x, y] = [part * 200, 8 * (1 - part) ** 2 + 2 * 84 * part * (1 - part) + 8 * part ** 2];
      return (
        path(oval(x, y + 12, 22), {
          fill: rad([
            [lampColours[i]!, 0, 0.7],
            [lampColours[i]!, 1, 0],
          ]),
        }) +
        path(box(x - 4, y - 2, 8, 7, 2), { fill: '#4a2006' }) +
        path(oval(x, y + 13, 7.5, 9.5), { fill: rad(['#ffffff', lampColours[i]!], [0.4, 0.3, 0.8]), stroke: INK, 'stroke-width': 1.6 })
      );
    })
  );
};

const radius = 290;
const half = 15; // degrees
/** One of twelve wedges: its tip is at 77, 292. */
const wedgeShape = (r: number): string => {
  const [x, y] = [r * Math.sin((half * Math.PI) / 180), r * Math.cos((half * Math.PI) / 180)];
  return `M77 292L${n(77 - x)} ${n(292 - y)}A${r} ${r} 0 0 1 ${n(77 + x)} ${n(292 - y)}z`;
};

/** By the name of the wedge's colour. Those that shine are for the great prizes. */
export const wedgeTones = {
  RED: tones('red'),
  BLACK: ['#6a5a80', '#221430', '#07020e'],
  BURGUNDY: ['#d8487c', '#96124c', '#4c0428'],
  VIOLET: ['#e884ff', '#b42ad8', '#5c0c80'],
  GOLD: ['#fff6b0', '#ffc21f', '#d87404'],
  BLUE_SHINE: ['#a8f4ff', '#18b8f0', '#0a58b8'],
  PURPLE_SHINE: ['#f4c0ff', '#a848ff', '#4c12b0'],
  WHITE: ['#ffffff', '#f0e8ff', '#b8a8d8'],
  BLUE: tones('blue'),
  GREEN: ['#c4ff7c', '#34b838', '#0c6a2c'],
  YELLOW: ['#fff8a0', '#ffd42a', '#f09208'],
  PURPLE: tones('purple'),
} as const satisfies Record<string, Tones>;
const shines: ReadonlySet<string> = new Set(['BLACK', 'GOLD', 'BLUE_SHINE', 'PURPLE_SHINE']);

export const wedge = (colour: keyof typeof wedgeTones): Svg => {
  const [light, full, dark] = wedgeTones[colour];
  const d = wedgeShape(radius);
  const sparks: readonly (readonly [number, number, number])[] = [
    [40, 40, 9],
    [112, 62, 7],
    [62, 96, 6],
    [92, 130, 5],
  ];
  return (
    path(d, { fill: lin([lighter(full, 0.1), full, dark]) }) +
    path(wedgeShape(radius - 8), {
      fill: lin([
        [light, 0, 0.75],
        [light, 0.22, 0.12],
        [light, 1, 0],
      ]),
    }) +
    (shines.has(colour)
      ? line(wedgeShape(radius - 13), colour === 'BLACK' ? '#ffc933' : '#fff6c8', 3, { opacity: 0.85 }) +
        sparks.map(([x, y, r]) => glint(x, y, r, 0.85)).join('')
      : '') +
    line(
      `M77 292L${n(77 - radius * Math.sin((half * Math.PI) / 180))} ${n(292 - radius * Math.cos((half * Math.PI) / 180))}`,
      '#7a3404',
      6,
    ) +
    line(`M77 292L${n(77 - radius * Math.sin((half * Math.PI) / 180))} ${n(292 - radius * Math.cos((half * Math.PI) / 180))}`, '#ffdc6a', 3)
  );
};

/** Light on the wedge that has won, or that changes. */
export const beam = (): Svg =>
  path(wedgeShape(radius), {
    fill: lin([
      ['#ffffff', 0, 1],
      ['#fff0a0', 0.6, 0.6],
      ['#ffe25a', 1, 0.1],
    ]),
  }) + line(wedgeShape(radius - 5), '#fffbe0', 8);

/** Two bands of metal with red enamel between them, and sockets for 24 bulbs. 660 × 660. */
export const rim = (): Svg =>
  line(oval(330, 330, 307), INK, 46, { filter: shadow(10, 12, 0.6) }) +
  line(oval(330, 330, 306), lin(['#ff6a7c', '#c4103c', '#6a0428']), 34) +
  line(oval(330, 330, 312), '#ff9c8c', 4, { opacity: 0.5 }) +
  metalEdge(oval(330, 330, 322), 9) +
  metalEdge(oval(330, 330, 289), 8) +
  ring(330, 330, 24, 306)
    .map(([x, y]) => ink(oval(x, y, 9.5)) + path(oval(x, y, 8), { fill: '#8a4206' }))
    .join('');

/** The button in the middle, 200 × 200. */
export const hub = ([light, full, dark]: Tones): Svg =>
  ink(oval(100, 100, 96), 6, { filter: shadow(8, 8, 0.6) }) +
  path(oval(100, 100, 95), { fill: lin(GOLD), filter: bevel(6) }) +
  each(16, (i) => turn(i * 22.5, 100, 100, path(oval(100, 14, 4), { fill: '#fff6b8', stroke: '#a85406', 'stroke-width': 1.5 }))) +
  ink(oval(100, 100, 76)) +
  path(oval(100, 100, 73), { fill: rad([light, full, dark], [0.42, 0.26, 0.85]), filter: bevel(5, dark) }) +
  path(oval(100, 62, 48, 24), {
    fill: lin([
      ['#fff', 0, 0.65],
      ['#fff', 1, 0.02],
    ]),
  });

/** Points down at the winning wedge, 96 × 120. */
export const pointer = (): Svg =>
  solid(
    [
      { d: 'M10 34C10 2 86 2 86 34C86 62 62 74 48 114C34 74 10 62 10 34z', c: GOLD, soft: 6 },
      { d: oval(48, 36, 20), c: ['#ff9c8c', '#f2344a', '#7a0430'], round: true, seam: 6, soft: 3, gloss: [oval(42, 28, 7, 4)] },
    ],
    { line: 12 },
  );

/** The foot of the wheel, 420 × 130. */
export const foot = (): Svg =>
  solid(
    [
      { d: 'M120 0H300L344 88H76z', c: ['#ff6a7c', '#c4103c', '#5a0424'], soft: 5 },
      { d: 'M196 0H224L238 88H182z', c: GOLD, soft: 3, seam: 5 },
      { d: box(36, 78, 348, 42, 18), c: GOLD, soft: 6, seam: 6 },
    ],
    { line: 12 },
  );
