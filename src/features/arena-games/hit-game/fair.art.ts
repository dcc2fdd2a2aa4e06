import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, group, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';

/** A board with bulbs on both sides, `width` × `height`; the rows stand on it. */
export const tower = (width: number, height: number): Svg =>
  solid([
    {
      d: `M${width * 0.1} ${height - 4}L${width * 0.16} 40Q${width / 2} -34 ${width * 0.84} 40L${width * 0.9} ${height - 4}z`,
      c: ['#ff9aa8', '#e8285c', '#8c0c44'],
      soft: 8,
    },
  ]) +
  path(box(width * 0.24, 52, width * 0.52, height - 70, 20), { fill: lin(['#3c1468', '#20083c']), stroke: INK, 'stroke-width': 6 }) +
  each(Math.floor((height - 80) / 34), (i) =>
    [0.19, 0.81]
      .map((x) => path(oval(width * x, 70 + i * 34, 8), { fill: i % 2 ? '#fff6b0' : '#ffb02e', stroke: '#7a1030', 'stroke-width': 3 }))
      .join(''),
  );

/** The plate that the hammer comes down on. */
export const pad = (): Svg =>
  solid([
    { d: 'M20 150L60 96H196L236 150V206Q128 236 20 206z', c: ['#8ae8ff', '#2a8ae0', '#143c90'], soft: 7 },
    { d: oval(128, 104, 78, 26), c: ['#fff08a', '#ffb81f', '#c05a08'], soft: 5, seam: 7 },
  ]) + path(star(128, 104, 5, 24, 11), { fill: '#fff8d0' });

export const puck = (): Svg =>
  halo(128, 128, 126, '#fff08a', 0.9) +
  solid([{ d: box(30, 84, 196, 88, 40), c: ['#fffbd0', '#ffc42e', '#d0640c'], soft: 8 }]) +
  path(star(128, 128, 5, 30, 14), { fill: '#e8285c', stroke: INK, 'stroke-width': 5 }) +
  glint(200, 92, 22);

export const bell = (): Svg => halo(128, 128, 120, '#ffe9a0', 0.6) + noto('bell');
/** It looks to the right, at the tower. */
export const kangaroo = (): Svg => group({ transform: 'translate(256 0) scale(-1 1)' }, noto('kangaroo'));
/** Its head is up, a paw holds it, and it is turned round the end of its handle. */
export const hammer = (): Svg =>
  solid([
    { d: box(112, 70, 32, 180, 12), c: ['#ffd8a0', '#c8803c', '#6c3410'], soft: 4 },
    { d: box(34, 16, 188, 92, 26), c: ['#ff9a8a', '#e8303c', '#8c0c2c'], soft: 7, seam: 7 },
    { d: box(58, 16, 22, 92, 4), c: ['#fff08a', '#ffb81f', '#c05a08'], soft: 3, seam: 5 },
    { d: box(176, 16, 22, 92, 4), c: ['#fff08a', '#ffb81f', '#c05a08'], soft: 3, seam: 5 },
    { d: oval(128, 212, 34, 25), c: ['#ffb08c', '#e8744a', '#8c3c24'], soft: 5, seam: 7 },
  ]) + line('M116 196V224M132 194V226M146 198V222', '#8c3c24', 5);
