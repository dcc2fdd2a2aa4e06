import { FRAME, INK } from '../../../../../assets/draw/colours.ts';
import { bevel, shadow } from '../../../../../assets/draw/light.ts';
import { box, oval } from '../../../../../assets/draw/shapes.ts';
import { each, ink, lin, line, path, type Svg, within } from '../../../../../assets/draw/svg.ts';
import { art, drawing } from '../../../../../assets/package.ts';

/** A herald's banner: cloth that ends in two tails, on a golden pole. 640 × 640. */
const banner = (): Svg => {
  const cloth = 'M30 34H610V600L470 560L320 626L170 560L30 600z';
  return (
    path(cloth, { fill: INK, stroke: INK, 'stroke-width': 12, 'stroke-linejoin': 'round', filter: shadow(8, 12, 0.6) }) +
    path(cloth, { fill: lin(['#3a7cff', '#1a44c0', '#0c2070']) }) +
    within(
      cloth,
      each(7, (i) => path(box(40 + i * 90, 20, 34, 620), { fill: i % 2 ? '#000' : '#fff', opacity: 0.06 })),
    ) +
    line(cloth, lin(FRAME), 13) +
    line('M58 64H582V556L470 524L320 588L170 524L58 556z', '#ffcf3f', 2.5, { opacity: 0.7 }) +
    ink(box(-6, 14, 652, 34, 17), 10, { filter: shadow(4, 5, 0.5) }) +
    path(box(-6, 14, 652, 34, 17), { fill: lin(['#fff6b8', '#ffc933', '#a85406']), filter: bevel(4) }) +
    [-4, 644].map((x) => ink(oval(x, 31, 25), 9) + path(oval(x, 31, 25), { fill: lin(FRAME), filter: bevel(5) })).join('')
  );
};

export default art('RoyalCommunalJackpot', { pictures: { banner: drawing(640, 640, banner, { over: 40, maxScale: 1.5 }) } });
