/** A cabinet of lacquer and brass, under the roof of a shrine. */

import { darker, INK, lighter } from '../../../assets/draw/colours.ts';
import { bevel, glint, halo, shadow } from '../../../assets/draw/light.ts';
import { box, oval, poly, ring, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, ink, lin, line, path, rad, type Stop, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';

const brass = ['#fff4b0', '#f4b83a', '#a85c10'] as const;

export interface Cabinet {
  /** Of the frame, light to dark. */
  readonly lacquer: readonly [string, string, string];
  readonly field: readonly [Stop, Stop, Stop];
  /** Of the pattern, and of the disc in the middle. */
  readonly line: string;
  readonly disc: string;
  readonly pattern: 'waves' | 'flames';
}
export const cabinets = {
  RegularBoard: {
    lacquer: ['#ff7a58', '#d42c20', '#7c0c14'],
    field: ['#1c9c9c', '#0c5c74', '#06304c'],
    line: '#8af0e0',
    disc: '#ffe0a0',
    pattern: 'waves',
  },
  DeluxeBoard: {
    lacquer: ['#fff0a0', '#f0ac28', '#9c5408'],
    field: ['#a04cd0', '#5c1c98', '#2c0858'],
    line: '#f0b8ff',
    disc: '#ffd86a',
    pattern: 'waves',
  },
  RegularBoardV2: {
    lacquer: ['#6c5468', '#38243c', '#180c1c'],
    field: ['#e0481c', '#8c1420', '#3c0418'],
    line: '#ffb04a',
    disc: '#ffc43a',
    pattern: 'flames',
  },
  DeluxeBoardV2: {
    lacquer: ['#fff0a0', '#f0ac28', '#9c5408'],
    field: ['#ff9424', '#d8341c', '#6c0c2c'],
    line: '#fff0a0',
    disc: '#fff6c8',
    pattern: 'flames',
  },
} as const satisfies Record<string, Cabinet>;

const fish = (x: number, y: number, angle: number, colour: string): Svg =>
  turn(
    angle,
    x,
    y,
    at(
      x,
      y,
      1,
      path('M-46 0Q-20 -30 26 -16Q52 -8 58 0Q52 8 26 16Q-20 30 -46 0zM-40 0Q-74 -30 -86 -20Q-74 0 -86 20Q-74 30 -40 0z', {
        fill: colour,
        opacity: 0.34,
      }),
      path('M-6 -20Q12 -44 24 -16zM-6 20Q12 44 24 16z', { fill: colour, opacity: 0.26 }),
    ),
  );

/** The whole board with its frame: 620 × 620. */
function cabinet({ lacquer, field, line: tone, disc, pattern }: Cabinet): Svg {
  const inner = box(30, 8, 560, 604, 22);
  const waves = each(16, (row) =>
    each(12, (column) =>
      [34, 24, 14]
        .map((r) => line(`M${column * 56 + (row % 2) * 28 - r} ${60 + row * 36}a${r} ${r} 0 0 1 ${2 * r} 0`, tone, 2, { opacity: 0.15 }))
        .join(''),
    ),
  );
  const flames = each(8, (row) =>
    each(11, (column) =>
      at(
        column * 58 + (row % 2) * 29 - 10,
        40 + row * 74,
        1,
        path('M28 74Q-6 56 10 26Q14 40 22 40Q14 14 34 0Q30 22 44 34Q52 56 28 74z', { fill: tone, opacity: 0.05 + row * 0.018 }),
      ),
    ),
  );
  return (
    ink(box(4, 0, 612, 620, 34), 8) +
    path(box(4, 0, 612, 620, 34), { fill: lin(lacquer, [0, 0, 1, 0]), filter: bevel(5) }) +
    path(box(12, 20, 7, 580, 3), { fill: '#ffffff', opacity: 0.3 }) +
    line(box(24, 4, 572, 612, 26), lin(brass), 7) +
    path(inner, { fill: lin(field) }) +
    within(
      inner,
      pattern === 'waves' ? waves : flames,
      halo(310, 280, 250, disc, 0.34),
      each(24, (i) => turn(i * 15, 310, 280, path('M310 280L302 40Q310 26 318 40z', { fill: disc, opacity: 0.07 }))),
      line(oval(310, 280, 128), disc, 5, { opacity: 0.3 }),
      line(oval(310, 280, 142), disc, 2, { opacity: 0.3 }),
      pattern === 'waves' ? fish(150, 430, -30, disc) + fish(470, 400, 200, lighter(disc, 0.3)) + fish(430, 130, 150, disc) : '',
      path(box(30, 8, 560, 70), {
        fill: lin([
          ['#04020c', 0, 0.75],
          ['#04020c', 1, 0],
        ]),
      }),
      path(box(30, 8, 26, 604), {
        fill: lin(
          [
            ['#04020c', 0, 0.55],
            ['#04020c', 1, 0],
          ],
          [0, 0, 1, 0],
        ),
      }),
      path(box(564, 8, 26, 604), {
        fill: lin(
          [
            ['#04020c', 0, 0],
            ['#04020c', 1, 0.45],
          ],
          [0, 0, 1, 0],
        ),
      }),
    )
  );
}
/** 310 × 620 each. */
export const leftHalf = (look: Cabinet) => (): Svg => cabinet(look);
export const rightHalf = (look: Cabinet) => (): Svg => at(-310, 0, 1, cabinet(look));

/** 700 × 132: tiles that sweep up at the corners, and a lantern at each end. */
export const roof =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg => {
    const sweep = 'M8 112Q70 102 112 74Q180 34 240 22H460Q520 34 588 74Q630 102 692 112Q640 116 600 106Q350 92 100 106Q60 116 8 112z';
    const lantern = (x: number) =>
      line(`M${x} 104V116`, INK, 4) +
      at(
        x - 15,
        108,
        0.62,
        solid(
          [
            { d: oval(24, 26, 24, 26), c: ['#ffe0a0', '#ff7a3c', '#c42c18'], round: true },
            { d: box(12, -4, 24, 9, 3), c: brass, seam: 3 },
          ],
          { line: 7, drop: false },
        ),
      );
    return (
      halo(40, 118, 46, '#ffb45a', 0.6) +
      halo(660, 118, 46, '#ffb45a', 0.6) +
      solid(
        [
          { d: sweep, c: [light, full, dark], high: 0.9 },
          { d: 'M222 26Q232 4 250 4H450Q468 4 478 26Q350 16 222 26z', c: brass, seam: 6, soft: 3 },
        ],
        { line: 11 },
      ) +
      within(
        sweep,
        each(26, (i) =>
          line(`M${350 + (i - 12.5) * 13} 18Q${350 + (i - 12.5) * 20} 60 ${350 + (i - 12.5) * 27} 116`, darker(dark, 0.3), 3.5, {
            opacity: 0.5,
          }),
        ),
      ) +
      path('M100 103Q350 89 600 103', { fill: 'none', stroke: '#ffe27a', 'stroke-width': 5 }) +
      solid(
        [
          { d: oval(350, 50, 30), c: brass, round: true },
          { d: star(350, 50, 8, 22, 11), c: ['#ff8a6a', '#d42c20', '#7c0c14'], seam: 3, soft: 2 },
        ],
        { line: 7, drop: false },
      ) +
      [38, 662].map(lantern).join('')
    );
  };

/** What the cabinet stands on: 640 × 66. */
export const base =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    solid(
      [
        { d: 'M14 10H626L638 60H2z', c: [light, full, dark] },
        { d: box(8, 4, 624, 15, 6), c: brass, seam: 5, soft: 3 },
      ],
      { line: 9 },
    ) + each(9, (i) => path(oval(80 + i * 60, 40, 7), { fill: rad(brass, [0.35, 0.3, 0.8]) }));

/** The beam in which the sockets are: 596 × 84. */
export const beam =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    solid([{ d: box(4, 6, 588, 58, 16), c: [light, full, dark] }], { line: 9 }) +
    line(box(13, 14, 570, 42, 10), lin(brass), 3) +
    path(box(18, 10, 560, 10, 5), { fill: '#ffffff', opacity: 0.25 });
export const post = (tone: string) => (): Svg =>
  solid(
    [
      { d: box(4, 2, 12, 62, 5), c: brass, dir: [0, 0, 1, 0] },
      { d: oval(10, 10, 8), c: [lighter(tone, 0.4), tone], round: true, seam: 3 },
    ],
    { line: 5 },
  );

/** Takes the ball: 78 × 52. */
export const basket =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    solid(
      [
        { d: 'M6 10H72L56 48H22z', c: [light, full, dark] },
        { d: oval(39, 10, 34, 8), c: brass, seam: 4, soft: 2 },
      ],
      { line: 8 },
    ) + path(oval(39, 10, 25, 5), { fill: '#12041c' });
export const arrow = (): Svg => solid([{ d: 'M12 3H28V14H38L20 32L2 14H12z', c: ['#fffbe0', '#ffd23a', '#f08a0c'] }], { line: 7, soft: 3 });

// --- on the board -------------------------------------------------------------------------------------------------

export const pin = (): Svg =>
  path(oval(9, 11, 7.5), { fill: '#04020c', opacity: 0.5 }) +
  path(oval(8, 8, 7.5), { fill: rad(['#ffffff', '#ffdc7a', '#94500c'], [0.35, 0.28, 0.8]), stroke: '#3c1c08', 'stroke-width': 1.5 });

/** A cog of gold that raises what a ball brings: 44 × 44. */
export const peg = (): Svg =>
  solid(
    [
      { d: star(22, 22, 10, 21, 16), c: METAL, soft: 3 },
      { d: oval(22, 22, 13.5), c: ['#ff9a4a', '#d83c14', '#7c1008'], round: true, seam: 3, soft: 2 },
    ],
    { line: 5 },
  );

/** The drum that holds the jackpot balls: 92 × 92. */
export const drum = (): Svg =>
  solid(
    [
      { d: oval(46, 46, 43), c: ['#ff6a4c', '#c8201c', '#680814'], round: true },
      { d: oval(46, 46, 33), c: ['#fffdf0', '#ffe8bc', '#d89c5c'], round: [0.42, 0.34, 0.75], seam: 5 },
    ],
    { line: 9 },
  ) +
  ring(46, 46, 14, 38.5)
    .map(([x, y]) => path(oval(x, y, 3), { fill: '#ffe27a', stroke: '#7c3008', 'stroke-width': 1 }))
    .join('') +
  each(3, (i) => turn(i * 120, 46, 46, path('M46 20Q62 24 60 38Q54 30 46 32Q38 26 46 20z', { fill: '#d42c20', opacity: 0.3 })));

/** A paper lantern with something in it: 58 × 66. */
export const lantern = (): Svg =>
  solid(
    [
      { d: 'M29 8Q54 12 54 33Q54 54 29 58Q4 54 4 33Q4 12 29 8z', c: ['#fff2c0', '#ff9c4c', '#cc3c1c'], round: [0.45, 0.4, 0.7] },
      { d: box(18, 2, 22, 9, 3), c: brass, seam: 4, soft: 2 },
      { d: box(18, 55, 22, 8, 3), c: brass, seam: 4, soft: 2 },
    ],
    { line: 7 },
  ) +
  each(4, (i) =>
    line(`M${7 + Math.abs(i - 1.5) * 2} ${18 + i * 10}Q29 ${24 + i * 10} ${51 - Math.abs(i - 1.5) * 2} ${18 + i * 10}`, '#a82c10', 1.6, {
      opacity: 0.4,
    }),
  );

/** 44 × 44. */
export const ball =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    path(oval(22, 22, 20), {
      fill: rad(['#ffffff', [light, 0.22], [full, 0.6], dark], [0.36, 0.28, 0.78]),
      stroke: INK,
      'stroke-width': 3,
    }) +
    path(oval(16, 12, 8, 5), { fill: '#ffffff', opacity: 0.85 }) +
    path('M8 30Q22 42 36 30Q32 39 22 40Q12 39 8 30z', { fill: '#ffffff', opacity: 0.35 }) +
    glint(31, 10, 6);

const cups: Readonly<Record<string, readonly [string, string, string]>> = {
  BLUE: ['#6ac4ff', '#1c6cd8', '#0a2c80'],
  WHITE: ['#eef4ff', '#8c9cc4', '#4c5a8c'],
  GOLD: ['#fff08a', '#ffb41c', '#b05c04'],
  GREEN: ['#b4f86a', '#34b42c', '#0a5c1c'],
  RED: ['#ff8c7c', '#e42c34', '#80081c'],
  PURPLE: ['#f0a8ff', '#b03ce8', '#58109c'],
  DEFAULT: ['#a8b4c8', '#5c6c8c', '#28344c'],
};
export const cupColours = cups;
/** Open above; its middle stretches: 80 × 78. */
export const cup =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    solid(
      [{ d: 'M3 12Q3 4 10 4Q17 4 18 14Q40 26 62 14Q63 4 70 4Q77 4 77 12V66Q77 76 67 76H13Q3 76 3 66z', c: [light, full, dark], high: 0.9 }],
      { line: 6, soft: 4 },
    ) + path('M9 22Q40 38 71 22V34Q40 48 9 34z', { fill: '#ffffff', opacity: 0.2 });

/** A net of golden cord: 90 × 26. */
export const net = (): Svg =>
  each(8, (i) => line(`M${8 + i * 10.6} 7L${i * 10.6 + 13} 20M${18 + i * 10} 7L${8 + i * 10} 20`, '#fff0a0', 2.4)) +
  line('M4 8Q45 26 86 8', INK, 8) +
  line('M4 8Q45 26 86 8', '#ffd23a', 4.5) +
  line('M4 5Q45 20 86 5', '#fff6c0', 2.5) +
  [5, 85].map((x) => path(oval(x, 8, 5), { fill: rad(brass), stroke: INK, 'stroke-width': 2 })).join('');
/** 150 × 108. */
export const netSign = (): Svg =>
  halo(75, 60, 70, '#ffe27a', 0.6) +
  at(32, 36, 1, cup(cups['PURPLE']!)()) +
  at(6, 20, 1.52, net()) +
  at(56, -4, 0.86, ball(['#b8ffcc', '#1cb46c', '#04502c'])());

// --- beside it ----------------------------------------------------------------------------------------------------

/** A wooden tablet; it stretches: 120 × 120. */
export const tablet = (): Svg =>
  solid([{ d: box(8, 12, 104, 102, 14), c: ['#e8a860', '#a8622c', '#5c2c10'], soft: 4 }], { line: 8 }) +
  solid([{ d: 'M2 10Q12 14 22 4H98Q108 14 118 10L112 26H8z', c: ['#ff8a68', '#d42c20', '#7c0c14'], soft: 3 }], { line: 6, drop: false }) +
  line(box(15, 34, 90, 73, 9), '#ffe0a0', 2, { opacity: 0.5 }) +
  path(box(16, 40, 88, 66, 8), { fill: '#2c0c08', opacity: 0.5 });

export const field = (): Svg => path(box(2, 2, 56, 46, 21), { fill: lin(['#5c1c98', '#2c0858']), stroke: '#ffd23a', 'stroke-width': 3.5 });

/** One letter of the game's name hangs in it: 40 × 58. */
export const letter =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    halo(20, 29, 30, light, 0.5) +
    line('M20 0V6', INK, 3) +
    solid(
      [
        { d: 'M20 7Q38 9 38 28Q38 47 20 50Q2 47 2 28Q2 9 20 7z', c: [light, full, dark], round: [0.45, 0.36, 0.75] },
        { d: box(12, 4, 16, 7, 2), c: brass, seam: 3, soft: 2 },
        { d: box(12, 46, 16, 6, 2), c: brass, seam: 3, soft: 2 },
      ],
      { line: 6 },
    );

/** Petals, for the popups. */
export const blossom = (): Svg =>
  group(
    { filter: shadow(2, 2, 0.4) },
    each(5, (i) =>
      turn(
        i * 72,
        32,
        32,
        path('M32 30Q16 20 22 6L30 10L32 4L34 10L42 6Q48 20 32 30z', {
          fill: lin(['#ffffff', '#ffc0d8', '#f06ca0']),
          stroke: INK,
          'stroke-width': 2,
        }),
      ),
    ) + path(oval(32, 32, 5), { fill: '#ffd23a' }),
  );

/** Two crossed sticks, behind the drum of a result: 200 × 120. */
export const sticks = (): Svg =>
  [-1, 1]
    .map((side) =>
      turn(
        side * 34,
        100,
        60,
        solid(
          [
            { d: box(-4, 51, 208, 18, 9), c: ['#ffe0b0', '#d8944c', '#84481c'] },
            {
              d: poly([
                [-4, 51],
                [30, 51],
                [30, 69],
                [-4, 69],
              ]),
              c: ['#ff7a58', '#c8201c'],
              seam: 3,
            },
          ],
          { line: 8 },
        ),
      ),
    )
    .join('');
