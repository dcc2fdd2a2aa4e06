import { INK } from '../../../assets/draw/colours.ts';
import { flatNoto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg } from '../../../assets/draw/svg.ts';

const stone = ['#f4e4b8', '#c8a468', '#6c4c24'];

/** 150 × 414: a slab of sandstone as high as a reel, with three carved signs. */
export const slab = (): Svg =>
  solid(
    [
      { d: box(6, 6, 138, 402, 14), c: stone, soft: 10 },
      { d: box(22, 22, 106, 370, 10), c: ['#a88448', '#c8a468', '#e8d09a'], soft: 5, seam: 4 },
    ],
    { line: 8, drop: false },
  ) +
  each(3, (i) => at(39, 46 + i * 122, 1, `<g opacity="0.55">${flatNoto(['scroll', 'amphora', 'old-key'][i]!, 72)}</g>`)) +
  line('M30 158L52 172L46 190M120 268L98 282L108 300', '#6c4c24', 5);

/** Of the bonus, on a field of 256 × 256: ground in which nothing has been found. */
export const dust = (): Svg =>
  path(oval(128, 150, 88, 40), { fill: '#7c5a2c', opacity: 0.35 }) +
  each(9, (i) =>
    path(oval(60 + ((i * 47) % 140), 128 + ((i * 31) % 46), 7 + (i % 3) * 4, 5 + (i % 3) * 2), {
      fill: ['#c8a468', '#a88448', '#e8d09a'][i % 3]!,
      stroke: INK,
      'stroke-width': 2,
      opacity: 0.7,
    }),
  );
