import { INK } from '../../../../assets/draw/colours.ts';
import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, lin, path, type Svg, within } from '../../../../assets/draw/svg.ts';

const shellRed = ['#ff9a7a', '#e8383c', '#8c0c30'];

export const crab = (): Svg => noto('crab');
export const shell = (): Svg => noto('spiral-shell');

/** The case, `width` × `height`: a lit roof, glass, and the box below with its chute. */
export const cabinet = (width: number, height: number): Svg =>
  solid([
    { d: `M12 84H${width - 12}V${height - 8}H12z`, c: ['#ff7ab8', '#c8286c', '#641048'], soft: 9 },
    {
      d: `M2 92Q${width * 0.1} 8 ${width / 2} 6Q${width * 0.9} 8 ${width - 2} 92z`,
      c: ['#6ae8f0', '#18a0c0', '#0c4c80'],
      soft: 7,
      seam: 7,
    },
    { d: box(0, height - 132, width, 128, 26), c: ['#ff9ac8', '#d8347c', '#7c1454'], soft: 8, seam: 7 },
  ]) +
  path(box(34, 96, width - 68, height - 244, 14), { fill: lin(['#241058', '#3c2080', '#7c3c9c']), stroke: INK, 'stroke-width': 7 }) +
  path(box(width - 172, height - 112, 130, 88, 16), { fill: lin(['#140828', '#3c1448']), stroke: '#ffc42e', 'stroke-width': 8 }) +
  each(Math.floor(width / 44), (i) =>
    path(oval(32 + i * 44, 82, 8), { fill: i % 2 ? '#fff8c0' : '#ffb02e', stroke: INK, 'stroke-width': 3 }),
  );

/** Capsules on which the toys lie, `width` × `height`. They are as dark as the back of the case, so that the toys stand out. */
export function capsules(width: number, height: number): Svg {
  const colours = ['#e8487c', '#2c9cd8', '#e8a01c', '#3cac5c', '#9c5ce0'];
  const size = 30;
  const ball = (x: number, y: number, i: number) =>
    path(oval(x, y, size), {
      fill: lin(['#d8d0f0', ['#a89cd8', 0.5], [colours[i % 5]!, 0.5], colours[i % 5]!], [0, 0, (i % 3) * 0.4, 1]),
      stroke: INK,
      'stroke-width': 5,
    }) + path(oval(x - 10, y - 13, 7, 5), { fill: '#fff', opacity: 0.7 });
  const row = (i: number) => {
    const count = Math.ceil(width / (2 * size)) + (i % 2);
    return each(count, (n) => ball((n + (i % 2 ? 0 : 0.5)) * 2 * size, height - 12 - (2 - i) * 34 - 5 * ((n * 7 + i) % 3), n * 3 + i * 2));
  };
  return within(
    box(0, 0, width, height, 10),
    each(3, row),
    path(box(0, 0, width, height), {
      fill: lin([
        ['#3c2080', 0, 0.3],
        ['#241058', 1, 0.65],
      ]),
    }),
  );
}

/** What glass does to the light, over the toys. */
export const glass = (width: number, height: number): Svg =>
  path(
    `M${width * 0.08} 0H${width * 0.2}L${width * 0.06} ${height}H${-width * 0.02}zM${width * 0.26} 0H${width * 0.3}L${width * 0.15} ${height}H${width * 0.11}z`,
    { fill: '#fff', opacity: 0.16 },
  );

/** One half of the crab's claw, open to the right. */
export const pincer = (): Svg =>
  solid([{ d: 'M120 20Q40 40 30 130Q26 200 92 238Q110 214 104 188Q74 160 84 116Q96 76 132 66z', c: shellRed, soft: 7 }]) +
  path(oval(66, 112, 12, 20), { fill: '#ffd0b8', opacity: 0.7 });
export const knuckle = (): Svg => solid([{ d: oval(128, 128, 84), c: shellRed, round: true, soft: 6 }]) + glint(100, 90, 26);
