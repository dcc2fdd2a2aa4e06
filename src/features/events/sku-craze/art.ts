import { COLOURS } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, path } from '../../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';

const cloud = (x: number, y: number, scale: number) =>
  at(
    x,
    y,
    scale,
    ...[
      [0, 0, 60],
      [58, -26, 66],
      [124, -4, 56],
      [62, 20, 80],
    ].map(([cx, cy, r]) => path(oval(cx!, cy!, r!, r! * 0.7), { fill: '#ffffff', opacity: 0.85 })),
  );

/** Doves carry letters over the clouds. */
const sky = () =>
  path(box(0, 0, 640, 330), { fill: lin(['#3aa8f4', '#a8e4ff', '#ffd8ec']) }) +
  cloud(70, 250, 1.1) +
  cloud(430, 286, 1.3) +
  cloud(500, 60, 0.6) +
  at(190, 30, 1.05, noto('dove')) +
  at(470, 158, 0.46, noto('love-letter')) +
  at(56, 84, 0.42, noto('love-letter')) +
  at(126, 200, 0.3, noto('love-letter'));

/** Three letters make a present. */
const rules = () =>
  each(3, (i) => at(8 + i * 92, 24, 0.34, noto('love-letter'))) +
  solid([{ d: 'M296 54h34v-20l36 34-36 34v-20h-34z', c: COLOURS.green.slice(0, 3) }], { line: 5 }) +
  at(382, 4, 0.5, noto('wrapped-gift'));

export default [
  art('SkuCraze', {
    pictures: {
      letter: icon('love-letter', 128),
      sky: drawing(640, 330, sky, { over: 0, maxScale: 1.5 }),
      rules: drawing(516, 136, rules, { over: 12 }),
    },
  }),
  art('sku_craze_info_tooltip', {}),
  art('sku_craze_welcome_popup', {}),
];
