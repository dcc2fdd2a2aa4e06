/** A glass globe full of numbered balls, between the curtains of a show. */

import { darker, INK, lighter, type Tones } from '../../../assets/draw/colours.ts';
import { GOLD } from '../../../assets/draw/letters.ts';
import { bevel, glint, shadow } from '../../../assets/draw/light.ts';
import { ballTones } from '../../../assets/draw/lotto-balls.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, group, ink, lin, line, path, rad, radAt, type Svg, within } from '../../../assets/draw/svg.ts';
import { metalEdge } from '../../../assets/draw/ui/surfaces.ts';

/** Folds from edge to edge, lit from the middle. 1600 × 1600. */
export const velvet = ([light, full, dark]: Tones): Svg => {
  const folds = 22;
  const width = 1600 / folds;
  const cloth = lin(
    [
      [dark, 0],
      [full, 0.3],
      [light, 0.46],
      [full, 0.62],
      [dark, 1],
    ],
    [0, 0, 1, 0],
  );
  return (
    path(box(0, 0, 1600, 1600), { fill: full }) +
    each(folds, (i) =>
      path(
        `M${i * width} 0H${(i + 1) * width + 1}Q${(i + 1.16) * width} 800 ${(i + 1) * width + 1} 1600H${i * width}Q${(i + 0.16) * width} 800 ${i * width} 0z`,
        { fill: cloth },
      ),
    ) +
    path(box(0, 0, 1600, 1600), {
      fill: radAt(
        [
          ['#fff8d0', 0, 0.42],
          [light, 0.3, 0.16],
          [darker(dark, 0.3), 0.66, 0.62],
          [darker(dark, 0.6), 1, 0.95],
        ],
        800,
        800,
        1050,
      ),
    })
  );
};

/** The upper edge of the curtain, with a golden fringe. Repeats sideways: 240 × 130. */
export const swag = ([light, full, dark]: Tones): Svg => {
  const bow = 'M-4 -10H244V34Q120 150 -4 34z';
  return (
    each(24, (i) => {
      const x = i * 10 + 5;
      const y = 34 + 58 * (1 - ((x - 120) / 120) ** 2);
      return line(`M${x} ${y - 6}V${y + 17}`, i % 2 ? '#ffdf6a' : '#d88a14', 6, { 'stroke-linecap': 'round' });
    }) +
    path(bow, { fill: lin([dark, full, light, full]) }) +
    each(4, (i) => line(`M0 ${i * 12 - 6}Q120 ${i * 27 + 8} 240 ${i * 12 - 6}`, dark, 3, { opacity: 0.5 })) +
    line('M-4 34Q120 150 244 34', INK, 12) +
    line('M-4 34Q120 150 244 34', '#ffcf3f', 7) +
    line('M-4 32Q120 148 244 32', '#fff6b8', 2)
  );
};

/** Multiplies what the others have won: a ball in a crown of rays. 160 × 160. */
export const strongBall = (): Svg =>
  solid([{ d: star(80, 80, 14, 76, 60), c: GOLD, soft: 4 }], { line: 10 }) +
  path(oval(80, 80, 54), { fill: rad(ballTones[5]!, [0.38, 0.26, 0.82]), filter: bevel(5) }) +
  path(oval(80, 80, 39), { fill: rad(['#ffffff', '#fffdf4', '#e4dcec'], [0.42, 0.3, 0.8]) }) +
  path(oval(68, 38, 24, 9), {
    fill: lin([
      ['#fff', 0, 0.85],
      ['#fff', 1, 0.05],
    ]),
    transform: 'rotate(-18 68 38)',
  }) +
  glint(134, 30, 17);

const radius = 276;
/** Behind the balls, 600 × 600. */
export const glassBack = (): Svg =>
  ink(oval(300, 300, radius + 14), 8, { filter: shadow(10, 12, 0.55) }) +
  path(oval(300, 300, radius + 13), { fill: lin(GOLD) }) +
  path(oval(300, 300, radius), {
    fill: rad(
      [
        ['#4a5cc8', 0],
        ['#2a2c8c', 0.55],
        ['#120a48', 1],
      ],
      [0.5, 0.4, 0.62],
    ),
  }) +
  within(
    oval(300, 300, radius),
    path(oval(300, 560, 250, 120), {
      fill: rad([
        ['#9cd8ff', 0, 0.65],
        ['#9cd8ff', 1, 0],
      ]),
    }) + each(5, (i) => line(oval(300, 300, 40 + i * 56), '#ffffff', 2, { opacity: 0.07 })),
  );

/** In front of them: the reflections of the glass, and the ring that holds it. 600 × 600. */
export const glassFront = (): Svg =>
  path(oval(300, 300, radius), {
    fill: rad([
      ['#ffffff', 0, 0],
      ['#ffffff', 0.78, 0],
      ['#c8f0ff', 0.93, 0.28],
      ['#ffffff', 1, 0.5],
    ]),
  }) +
  path('M92 250C92 140 180 66 286 58C190 92 128 160 120 262C118 292 92 290 92 250z', {
    fill: lin([
      ['#fff', 0, 0.8],
      ['#fff', 1, 0.12],
    ]),
  }) +
  path(oval(116, 332, 15, 27), { fill: '#fff', opacity: 0.5 }) +
  path('M486 430C450 486 396 520 346 530C400 504 442 468 468 420C476 406 494 416 486 430z', { fill: '#fff', opacity: 0.35 }) +
  metalEdge(oval(300, 300, radius + 6), 11) +
  glint(488, 116, 30);

/** The globe stands on it. 420 × 170. */
export const pedestal = ([light, full, dark]: Tones): Svg =>
  solid(
    [
      { d: 'M112 8Q210 62 308 8L344 104H76z', c: [light, full, dark], soft: 5 },
      { d: 'M186 32Q210 38 234 32L246 104H174z', c: GOLD, soft: 3, seam: 5 },
      { d: box(24, 96, 372, 56, 20), c: GOLD, soft: 6, seam: 6 },
      { d: box(56, 108, 308, 30, 14), c: [full, dark, darker(dark, 0.4)], soft: 3, seam: 4, high: 0.2 },
    ],
    { line: 12 },
  ) + each(9, (i) => path(star(82 + i * 32, 123, 5, 9, 4), { fill: '#ffe98a' }));

/** Lifts the globe from the floor of the stage. Stretches: 200 × 200. */
export const podium = ([light, full, dark]: Tones): Svg =>
  solid(
    [
      { d: box(14, 24, 172, 190, 8), c: [full, dark, darker(dark, 0.3)], soft: 4 },
      { d: box(4, 6, 192, 34, 12), c: GOLD, soft: 5, seam: 6 },
    ],
    { line: 11 },
  ) +
  path(box(38, 62, 124, 116, 14), { fill: lin([light, full]), opacity: 0.35 }) +
  line(box(38, 62, 124, 116, 14), '#ffcf3f', 4);

/** Where drawn balls leave the globe. 150 × 90. */
export const spout = (): Svg =>
  solid(
    [
      { d: 'M28 82Q75 60 122 82L112 34H38z', c: GOLD, soft: 5 },
      { d: box(26, 10, 98, 30, 14), c: ['#ff9c8c', '#f2344a', '#7a0430'], soft: 5, seam: 6 },
    ],
    { line: 10 },
  );

/** A lamp on the edge of the stage that shines upwards. 120 × 60, repeats sideways. */
export const footlight = (): Svg =>
  path(box(0, 34, 120, 26), { fill: lin(['#8a4206', '#4a1c04']) }) +
  line('M0 34H120', '#ffcf3f', 5) +
  group(
    {},
    path(oval(60, 34, 46, 34), {
      fill: rad([
        ['#fff6c0', 0, 0.9],
        ['#ffe07a', 0.4, 0.4],
        ['#ffe07a', 1, 0],
      ]),
    }),
  ) +
  path('M36 36A24 24 0 0 1 84 36z', { fill: lin(['#fffdf0', lighter('#ffd84a', 0.2)]), stroke: INK, 'stroke-width': 4 });
