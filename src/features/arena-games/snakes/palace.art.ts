import { INK } from '../../../../assets/draw/colours.ts';
import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, ring, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { cellSize as size } from './theme.ts';

const gold = '#ffd86a';
const half = size / 2;

/** A square of the carpet, woven in one of two colours. */
export const square = (ground: readonly [string, string], thread: string): Svg =>
  path(box(0, 0, size, size), { fill: lin(ground) }) +
  path(box(3, 3, size - 6, size - 6, 4), { fill: 'none', stroke: thread, 'stroke-width': 2.5, opacity: 0.75 }) +
  path(star(half, half, 8, 27, 18), { fill: 'none', stroke: thread, 'stroke-width': 3, opacity: 0.55 }) +
  path(oval(half, half, 8), { fill: thread, opacity: 0.4 }) +
  [
    [0, 0],
    [size, 0],
    [0, size],
    [size, size],
  ]
    .map(([x, y]) => path(oval(x!, y!, 10), { fill: thread, opacity: 0.4 }))
    .join('');
export const goalSquare = (): Svg =>
  square(['#ffe88a', '#f0a01c'], '#8c1c3c') + at(half - 33, half - 34, 0.26, noto('treasure-chest')) + glint(size - 16, 16, 12);

/** The border round the squares: it stretches. */
export const border = (): Svg =>
  solid([{ d: box(4, 4, 112, 112, 14), c: ['#fff0a8', '#f0b02c', '#8c4c0c'], soft: 4 }], { line: 7 }) +
  path(box(11, 11, 98, 98, 10), { fill: '#7c1038', stroke: INK, 'stroke-width': 3 }) +
  path(box(17, 17, 86, 86, 7), { fill: 'none', stroke: gold, 'stroke-width': 3 });

/** A rope that stands up by itself. */
export const rope = (): Svg => {
  const way = 'M24 114C14 88 34 64 24 40S20 18 24 8';
  return line(way, INK, 17) + line(way, '#f0c060', 11) + line(way, '#8c5418', 11, { 'stroke-dasharray': '3 9', 'stroke-linecap': 'butt' });
};
/** It rises from this basket. */
export const ropeBasket = (): Svg =>
  solid(
    [
      { d: 'M10 34H66L59 66Q38 74 17 66z', c: ['#ffd890', '#c87c34', '#6c3410'], soft: 4 },
      { d: oval(38, 34, 30, 11), c: ['#8c4c1c', '#4c240c'], soft: 2, seam: 4 },
    ],
    { line: 6, drop: false },
  ) + each(2, (i) => line(`M${16 + i} ${48 + i * 10}H${60 - i}`, '#6c3410', 3, { opacity: 0.6 }));

/** The body of a cobra. */
export const snake = (): Svg => {
  const body = 'M24 114C2 90 48 66 24 40C16 28 22 16 24 8';
  return line(body, INK, 25) + line(body, '#14a894', 18) + line(body, '#f8e06c', 7, { 'stroke-dasharray': '2 13' });
};
/** Its hood, where the way down begins. */
export const cobra = (): Svg =>
  solid([{ d: 'M38 6Q72 12 68 42Q60 68 38 72Q16 68 8 42Q4 12 38 6z', c: ['#a0f8d8', '#14a894', '#0c4c54'], soft: 5 }], {
    line: 7,
    drop: false,
  }) +
  path('M38 40Q52 44 50 56Q46 66 38 68Q30 66 26 56Q24 44 38 40z', { fill: '#f8e06c', opacity: 0.9 }) +
  [25, 51]
    .map((x) => path(oval(x, 28, 8, 9), { fill: '#ffffff', stroke: INK, 'stroke-width': 3 }) + path(oval(x, 30, 3, 6), { fill: '#c01030' }))
    .join('') +
  line('M38 58V66M38 66L34 71M38 66L42 71', '#e01c3c', 3);

/** Feathers in a fan; the player's face comes in front of them. */
export const fan = (): Svg =>
  each(9, (i) =>
    turn(
      (i - 4) * 21,
      128,
      150,
      solid([{ d: 'M128 150Q96 84 128 16Q160 84 128 150z', c: ['#a8f468', '#18a878', '#0c4c6c'], soft: 4 }], { line: 8, drop: false }) +
        path(oval(128, 52, 15, 19), { fill: rad(['#fff08a', '#f0a020']), stroke: INK, 'stroke-width': 3 }) +
        path(oval(128, 54, 8, 11), { fill: '#1c3cc0' }),
    ),
  );
/** On a rolled carpet. */
export const peacock = (): Svg =>
  fan() +
  solid(
    [
      { d: box(30, 212, 196, 40, 18), c: ['#ff8a9c', '#c8345c', '#6c1038'], soft: 5 },
      { d: box(46, 212, 12, 40, 2), c: ['#fff0a8', '#f0b02c', '#8c4c0c'], soft: 2, seam: 4 },
      { d: box(198, 212, 12, 40, 2), c: ['#fff0a8', '#f0b02c', '#8c4c0c'], soft: 2, seam: 4 },
    ],
    { line: 9, drop: false },
  ) +
  line('M114 200V216M142 200V216', INK, 12) +
  line('M114 200V216M142 200V216', '#f0a020', 6) +
  line('M128 66L112 38M128 64V32M128 66L144 38', INK, 8) +
  [112, 128, 144].map((x, i) => path(oval(x, i === 1 ? 30 : 36, 8), { fill: '#3cc8e8', stroke: INK, 'stroke-width': 4 })).join('') +
  solid(
    [{ d: 'M128 60Q154 60 154 88Q152 112 160 134Q180 154 172 182Q160 210 128 210Q96 210 84 182Q76 154 96 134Q104 112 102 88Q102 60 128 60z', c: ['#7ac8ff', '#1c68e8', '#102c98'], soft: 7 }], // prettier-ignore
    { line: 10, drop: false },
  ) +
  [116, 140].map((x) => path(oval(x, 86, 8, 9), { fill: '#ffffff' }) + path(oval(x, 88, 4.5, 6), { fill: INK })).join('') +
  path('M119 98H137L128 114z', { fill: '#ffb81f', stroke: INK, 'stroke-width': 4, 'stroke-linejoin': 'round' });

const pips: Readonly<Record<number, readonly (readonly [number, number])[]>> = {
  5: [
    [-1, -1],
    [1, -1],
    [0, 0],
    [-1, 1],
    [1, 1],
  ],
};
/** Of ivory; with pips it lies for rules and counters, without them its number is written on it. */
export const die = (count = 0): Svg =>
  solid([{ d: box(28, 28, 200, 200, 44), c: ['#fffef4', '#fff0cc', '#d8a868'], soft: 10 }]) +
  path(box(46, 46, 164, 164, 30), { fill: 'none', stroke: '#c8843c', 'stroke-width': 5, opacity: 0.7 }) +
  (pips[count] ?? []).map(([x, y]) => path(oval(128 + x * 50, 128 + y * 50, 18), { fill: '#8c1c3c' })).join('');

export const parasol = (): Svg => noto('umbrella');
export const basket = (): Svg =>
  at(38, 20, 0.7, noto('snake')) +
  solid([{ d: 'M44 150H212L196 232Q128 250 60 232z', c: ['#ffd890', '#c87c34', '#6c3410'], soft: 7 }], { line: 11 }) +
  each(3, (i) => line(`M${58 + i * 3} ${172 + i * 20}H${198 - i * 3}`, '#6c3410', 6, { opacity: 0.6 }));

/** A carpet as it looks from far away, 190 × 120. */
export const preview = (ground: readonly [string, string], thread: string): Svg =>
  each(9, (i) => line(`M${14 + i * 20} 4V116`, gold, 5)) +
  solid([{ d: box(6, 12, 178, 96, 8), c: ['#fff0a8', '#f0b02c', '#8c4c0c'], soft: 3 }], { line: 6 }) +
  path(box(14, 20, 162, 80, 4), { fill: lin(ground), stroke: INK, 'stroke-width': 3 }) +
  each(5, (i) => path(star(35 + i * 30, i % 2 ? 44 : 76, 8, 13, 8), { fill: thread, opacity: 0.8 })) +
  path(poly(ring(95, 60, 4, 26)), { fill: 'none', stroke: thread, 'stroke-width': 4 });
