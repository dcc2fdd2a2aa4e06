import { COLOURS, FRAME, INK, type Tones, tones } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, ring } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';

const steel: Tones = ['#e8f8ff', '#8cb4cc', '#3c6480'];
const green: Tones = ['#6cf0d0', '#1ca090', '#0c4c5c'];
const brass: Tones = ['#fff2a0', '#f0b02c', '#a05c08'];

/** A gear wheel of so many teeth, on a field of 256. */
export const gear = (teeth = 12): Svg => {
  const points = ring(128, 128, teeth * 4, 1).map(([x, y], i) => {
    const r = i % 4 < 2 ? 116 : 94;
    return [128 + (x - 128) * r, 128 + (y - 128) * r] as const;
  });
  return (
    solid([{ d: poly(points), c: brass, soft: 7 }], { line: 11 }) +
    path(oval(128, 128, 52), { fill: lin(steel), stroke: INK, 'stroke-width': 8 }) +
    path(oval(128, 128, 18), { fill: '#2c4458', stroke: INK, 'stroke-width': 6 })
  );
};

/** The press, 460 × 330: paper goes in above, cards come out in front. Its rollers and wheels turn in the scene. */
export const press = (): Svg =>
  solid(
    [
      { d: box(40, 268, 380, 50, 14), c: steel, soft: 6 },
      { d: 'M70 96Q70 60 108 60H352Q390 60 390 96V276H70z', c: green, soft: 10, seam: 7 },
      { d: box(96, 8, 268, 60, 16), c: brass, soft: 6, seam: 7 },
      { d: box(96, 160, 268, 96, 14), c: ['#2c4c64', '#183448', '#0c1c2c'], soft: 5, seam: 6 },
    ],
    { line: 12 },
  ) +
  path(box(120, 2, 220, 22, 6), { fill: lin(['#ffffff', '#d8e4f0']), stroke: INK, 'stroke-width': 5 }) +
  each(5, (i) =>
    path(oval(124 + i * 53, 112, 13), {
      fill: lin(tones((['red', 'gold', 'green', 'blue', 'purple'] as const)[i]!)),
      stroke: INK,
      'stroke-width': 5,
    }),
  ) +
  line('M96 88H364', FRAME[1]!, 5) +
  each(
    2,
    (i) =>
      path(box(112, 172 + i * 42, 236, 30, 15), { fill: lin(steel), stroke: INK, 'stroke-width': 5 }) +
      line(`M126 ${180 + i * 42}H330`, '#ffffff', 5, { opacity: 0.6 }),
  ) +
  halo(230, 250, 120, '#fff4b8', 0.6, 26) +
  glint(366, 40, 20);

/** The belt; it is laid side by side. */
export const belt = (): Svg =>
  path(box(0, 0, 120, 44), { fill: lin(['#4c6478', '#2c4054', '#182838']) }) +
  each(3, (i) => path(box(4 + i * 40, 4, 32, 12, 4), { fill: '#6c8ca4', opacity: 0.8 })) +
  each(3, (i) => path(oval(20 + i * 40, 32, 9), { fill: lin(steel), stroke: INK, 'stroke-width': 3 }));

export const dailyPack = (): Svg =>
  at(0, 0, 0.86, noto('wrapped-gift')) +
  at(126, 116, 0.52, noto('calendar')) +
  path(oval(204, 46, 30), { fill: lin(COLOURS.green.slice(0, 3)), stroke: INK, 'stroke-width': 8 }) +
  line('M204 30V46L216 54', '#ffffff', 8);
