import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, lin, line, path, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { iceSymbols } from '../../../../assets/draw/symbols/ice.ts';

export const { penguin } = iceSymbols;

const frost = ['#f4feff', '#8adcff', '#3a94e4'];

/** A block of ice with a snow cap; something dark is frozen in it. */
export const block = (): Svg =>
  solid([{ d: box(12, 34, 232, 208, 34), c: frost, soft: 8, dir: [0, 0, 0.6, 1] }]) +
  path(star(132, 148, 5, 54, 26), { fill: '#2a78c8', opacity: 0.34 }) +
  path('M34 84L92 60L52 150z', { fill: '#fff', opacity: 0.62 }) +
  line('M196 96L168 136L190 158L164 204', '#e8fbff', 7, { opacity: 0.85 }) +
  solid(
    [
      {
        d: 'M10 60Q6 22 48 24Q80 4 118 20Q164 4 196 22Q250 20 246 62Q236 86 214 66Q196 98 170 68Q146 84 124 66Q94 100 74 68Q40 92 10 60z',
        c: ['#ffffff', '#eef9ff', '#b4dcf6'],
        soft: 5,
      },
    ],
    { line: 9, drop: false },
  ) +
  glint(212, 112, 20);

/** The iceberg in which the blocks stand, 590 × 440. It is broad enough for a full row at its top. */
export const berg = (): Svg => {
  const shape = 'M14 432L18 220L52 100L108 16L300 3L470 14L538 98L573 218L576 432z';
  return (
    solid([{ d: shape, c: ['#ffffff', '#cdebfa', '#86c2ea'], soft: 9 }], { line: 9 }) +
    path('M108 16L220 150L52 100zM300 3L330 128L220 150zM470 14L400 160L538 98z', { fill: '#fff', opacity: 0.7 }) +
    path('M18 220L130 262L96 432H14zM573 218L470 280L510 432H576zM220 150L330 128L290 250z', { fill: '#3a8cd0', opacity: 0.16 }) +
    line(
      'M52 100L220 150L330 128L400 160L538 98M18 220L130 262L220 150M573 218L470 280L400 160M130 262L96 432M470 280L510 432',
      '#ffffff',
      4,
      { opacity: 0.8 },
    )
  );
};

/** A hill of snow, 620 × 400, on which the detonator stands. */
export const hill = (): Svg =>
  path('M0 96Q70 30 190 20T420 30Q520 44 620 190V400H0z', { fill: lin(['#ffffff', '#b4dcf6', '#6cb0e4']) }) +
  path('M0 150Q120 84 260 96T620 260V400H0z', { fill: '#3a8cd0', opacity: 0.12 }) +
  path(oval(286, 44, 150, 14), { fill: '#14508c', opacity: 0.35 });

/** What flies off when it bursts. */
export const shard = (): Svg =>
  solid([
    {
      d: poly([
        [40, 60],
        [190, 20],
        [230, 130],
        [120, 236],
        [30, 170],
      ]),
      c: frost,
      soft: 6,
    },
  ]) + path('M60 76L170 46L96 130z', { fill: '#fff', opacity: 0.7 });

/** Where a block stood. */
export const hollow = (): Svg =>
  path(oval(128, 190, 112, 38), { fill: lin(['#1c60a8', '#4aa4e4']), opacity: 0.62, stroke: '#d8f4ff', 'stroke-width': 8 });
/** Only snow was in it. */
export const snow = (): Svg =>
  solid(
    [
      {
        d: 'M22 196Q30 130 84 132Q104 84 152 106Q208 96 214 150Q246 164 234 196Q128 224 22 196z',
        c: ['#ffffff', '#e4f5ff', '#98c8ec'],
        soft: 7,
      },
    ],
    { line: 9 },
  ) + each(3, (i) => path(oval(74 + i * 54, 168 - (i % 2) * 18, 8), { fill: '#b8dcf4' }));

/** The box of the detonator, and the handle that the penguin jumps on. */
export const detonator = (): Svg =>
  solid([
    { d: box(24, 96, 208, 140, 16), c: ['#ff9a6a', '#e8402c', '#8c1024'], soft: 7 },
    { d: box(98, 74, 60, 30, 8), c: ['#f4f0ff', '#a8a8c8', '#4c4870'], soft: 4, seam: 6 },
  ]) +
  path(box(24, 138, 208, 54, 0), { fill: '#ffd84a', stroke: INK, 'stroke-width': 6 }) +
  each(5, (i) =>
    path(
      poly([
        [34 + i * 42, 190],
        [54 + i * 42, 140],
        [72 + i * 42, 140],
        [52 + i * 42, 190],
      ]),
      { fill: INK },
    ),
  );
export const handle = (): Svg =>
  solid([
    { d: box(114, 60, 28, 190, 8), c: ['#f4f0ff', '#a8a8c8', '#4c4870'], soft: 4 },
    { d: box(26, 34, 204, 40, 20), c: ['#fff08a', '#ffb01e', '#b85a04'], soft: 5, seam: 6 },
  ]);

export const flash = (): Svg =>
  halo(128, 128, 128, '#ffd060', 0.9) +
  path(star(128, 128, 11, 122, 66), { fill: '#ff8a2e' }) +
  path(star(128, 128, 11, 92, 50, -74), { fill: '#ffe45a' }) +
  path(star(128, 128, 9, 54, 28), { fill: '#fff' });

/** It looks to the left; who flies to the right mirrors it. */
export const rocket = (): Svg => turn(-135, 128, 128, noto('rocket'));
export const bomb = (): Svg => noto('bomb');

/** The ground under penguin and igloo, in a picture of 480 × 240. */
export const snowfield = (): Svg =>
  solid(
    [
      {
        d: 'M16 214Q60 190 130 198T300 192Q400 184 464 214Q480 236 440 236H40Q0 236 16 214z',
        c: ['#ffffff', '#e4f4ff', '#9ccdf0'],
        soft: 4,
      },
    ],
    {
      line: 6,
      drop: false,
    },
  );
