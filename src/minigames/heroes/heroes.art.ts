import { INK } from '../../../assets/draw/colours.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg, within } from '../../../assets/draw/svg.ts';

const gold = ['#fff6b8', '#ffcf3f', '#a84c02'];
const hide = ['#fff4d8', '#f0c890', '#a86c38'];

/** A drum as wide as the lion, with cords and studs, on a field of 256. */
export const drum = (): Svg =>
  solid([
    { d: 'M20 96V196Q20 244 128 244Q236 244 236 196V96z', c: ['#ff8a5a', '#d0341c', '#6c0c14'], soft: 7 },
    { d: oval(128, 92, 112, 46), c: gold, soft: 5, seam: 6 },
  ]) +
  path(oval(128, 88, 94, 34), { fill: rad(hide, [0.4, 0.35, 0.8]), stroke: INK, 'stroke-width': 5 }) +
  each(6, (i) =>
    line(
      `M${34 + i * 38} ${132 + Math.sin((i / 5) * Math.PI) * 14}L${53 + i * 30} ${214 + Math.sin((i / 5) * Math.PI) * 18}`,
      '#ffe08a',
      6,
    ),
  ) +
  path(oval(128, 92, 52, 16), { fill: '#d89a58', opacity: 0.35 });

/** The king, with the crown that goes with it. */
export const lion = (): Svg => halo(128, 140, 126, '#ffd070', 0.7) + at(16, 34, 0.88, noto('lion')) + at(78, -10, 0.4, noto('crown'));
export const wolf = (): Svg => halo(128, 140, 126, '#a8c8ff', 0.7) + at(14, 26, 0.9, noto('wolf'));

const body = 'M18 122H238L212 226Q206 244 184 244H72Q50 244 44 226z';
/** Woven, with a handle. Closed it has a red cloth over it. */
export const basket = (isClosed: boolean): Svg =>
  line('M44 132Q48 18 128 18Q208 18 212 132', INK, 26) +
  line('M44 132Q48 18 128 18Q208 18 212 132', '#c8843c', 14) +
  solid([{ d: body, c: ['#ffd08a', '#c8843c', '#6c3810'], soft: 6 }]) +
  within(
    body,
    each(4, (row) =>
      each(
        10,
        (i) =>
        path(box(10 + i * 26 - (row % 2) * 13, 132 + row * 27, 22, 21, 8), { fill: lin(['#ffe4b0', '#a8642c']), stroke: INK, 'stroke-width': 2.5 }), // prettier-ignore
      ),
    ),
  ) +
  (isClosed
    ? solid([
        {
          d: 'M10 124Q40 84 128 82Q216 84 246 124L224 158L196 128L162 162L128 130L94 162L60 128L32 158z',
          c: ['#ff9c8c', '#f2344a', '#8c0c34'],
          soft: 5,
        },
      ]) + // prettier-ignore
      each(5, (i) => path(oval(66 + i * 31, 106, 8), { fill: '#ffffff', opacity: 0.85 }))
    : path(oval(128, 124, 106, 18), { fill: lin(['#2c1408', '#5c3014']), stroke: INK, 'stroke-width': 5 }));

/** A mallet on the way to the drum. */
export const mallet = (): Svg => solid([{ d: 'M120 90L140 90L148 246L112 246z', c: ['#ffd08a', '#b8702c', '#5c2c0c'], soft: 4 }, { d: oval(130, 66, 54), c: ['#ff9c8c', '#f2344a', '#8c0c34'], round: true, soft: 6, seam: 6 }]); // prettier-ignore
