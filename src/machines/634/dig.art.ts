import { flatNoto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg } from '../../../assets/draw/svg.ts';

const stone = ['#f4e4b8', '#c8a468', '#6c4c24'];

const crack = (d: string) => line(d, '#fff0c8', 3, { transform: 'translate(1.5 2)' }) + line(d, '#5c3c18', 3);

/** 150 × 414: a slab of sandstone as high as a reel, with three carved signs. */
export const slab = (): Svg =>
  solid(
    [
      { d: box(6, 6, 138, 402, 14), c: stone, soft: 10 },
      ...[0, 1, 2].map((i): Piece => ({ d: oval(75, 82 + i * 125, 53), c: ['#8a6430', '#b48c50', '#e0c088'], soft: 5, seam: 4 })),
    ],
    { line: 8, drop: false },
  ) +
  each(3, (i) => at(35, 42 + i * 125, 1, `<g opacity="0.8">${flatNoto(['scroll', 'amphora', 'old-key'][i]!, 80)}</g>`)) +
  crack('M10 138L34 146L46 140L62 150') +
  crack('M140 262L118 268L108 278L92 272') +
  crack('M22 396L34 378L30 366');

const clods = [[24, 26, 9], [126, 112, 11], [118, 24, 7], [30, 114, 7]] as const; // prettier-ignore

/** 150 × 138: a square of earth between the strings of a dig. */
export const earth = (): Svg =>
  solid(
    [
      { d: box(4, 4, 142, 130, 12), c: ['#5c3818', '#8a5a2c', '#b07c44'], soft: 9 },
      ...clods.map(([x, y, size]) => ({ d: oval(x, y, size, size * 0.6), c: ['#b88a50', '#7c5026', '#5c3818'], soft: 2 })),
    ],
    { line: 5, drop: false },
  );

const shards = [[92, 128, 10, 1], [158, 118, 140, 0.8], [132, 170, 250, 0.9]] as const; // prettier-ignore

/** Of the bonus, on a field of 256 × 256: ground in which nothing has been found but a few shards. */
export const dust = (): Svg =>
  path(oval(128, 140, 84, 56), { fill: '#2c1606', opacity: 0.4 }) +
  solid(
    shards.map(([x, y, turn, size]) => ({
      d: 'M-30 -14L4 -24L28 2L8 20L-18 16z',
      c: ['#ffb07a', '#d06a34', '#7c3010'],
      soft: 3,
      transform: `translate(${x} ${y}) rotate(${turn}) scale(${size})`,
    })),
    { line: 6, drop: false },
  );
