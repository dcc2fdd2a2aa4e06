import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { rays, shadow } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, rad, type Svg, within } from '../../../assets/draw/svg.ts';
import { metalEdge } from '../../../assets/draw/ui/surfaces.ts';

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

const royal = ['#ff8a7a', '#d8243c', '#6c0828'];
const medal = oval(128, 144, 104);
/** The head stands over the frame, the rest stays within it. */
const portrait = (ground: Tones, bust: Svg, behind: Svg = ''): Svg =>
  ink(medal, 18, { filter: shadow(5, 5, 0.5) }) +
  path(medal, { fill: rad(ground, [0.5, 0.4, 0.65]) }) +
  within(medal, rays(128, 130, 150, 14, '#ffffff', 0.35), behind) +
  metalEdge(medal, 11) +
  within('M0 -40H256V144H225A97 97 0 0 1 31 144H0z', bust);

/** The king, in crown and ermine. */
export const lion = (): Svg =>
  portrait(
    ['#fff0a0', '#ffa83c', '#b83c18'],
    solid([
      { d: 'M12 254Q16 176 76 160H180Q240 176 244 254z', c: royal, soft: 8 },
      {
        d: 'M40 196Q128 128 216 196Q222 226 196 236Q128 196 60 236Q34 226 40 196z',
        c: ['#ffffff', '#fff0dc', '#c8a888'],
        soft: 5,
        seam: 6,
      },
    ]) +
      each(5, (i) => path(oval(66 + i * 31, 214 - Math.sin((i / 4) * Math.PI) * 22, 4, 7), { fill: '#3c2030' })) +
      at(32, 16, 0.75, noto('lion')) +
      at(82, -14, 0.36, noto('crown')),
  );

/** The wolf, in a red hood that must be somebody else's. */
export const wolf = (): Svg =>
  portrait(
    ['#c8e8ff', '#4c84e0', '#182c84'],
    at(41, 20, 0.68, noto('wolf')) +
      solid([{ d: 'M14 254Q30 196 92 198L128 216L164 198Q226 196 242 254z', c: royal, soft: 6 }]) +
      solid([{ d: oval(128, 218, 17), c: gold, round: true, soft: 4 }], { line: 8 }),
    solid([
      { d: 'M14 254Q-2 116 60 66Q128 22 196 66Q258 116 242 254z', c: royal, soft: 9 },
      { d: oval(128, 140, 88, 82), c: ['#8c1030', '#5c0824', '#30041c'], soft: 4, seam: 6 },
    ]),
  );

const body = 'M18 122H238L212 226Q206 244 184 244H72Q50 244 44 226z';
/** Woven, with a handle. Closed it has a red cloth over it. */
export const basket = (isClosed: boolean): Svg =>
  line('M44 132Q48 18 128 18Q208 18 212 132', INK, 26) +
  line('M44 132Q48 18 128 18Q208 18 212 132', '#c8843c', 14) +
  solid([{ d: body, c: ['#ffd08a', '#c8843c', '#6c3810'], soft: 6 }]) +
  within(
    body,
    each(4, (row) =>
      each(10, (i) =>
        path(box(10 + i * 26 - (row % 2) * 13, 132 + row * 27, 22, 21, 8), {
          fill: lin(['#ffe4b0', '#a8642c']),
          stroke: INK,
          'stroke-width': 2.5,
        }),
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
      ]) + each(5, (i) => path(oval(66 + i * 31, 106, 8), { fill: '#ffffff', opacity: 0.85 }))
    : path(oval(128, 124, 106, 18), { fill: lin(['#2c1408', '#5c3014']), stroke: INK, 'stroke-width': 5 }));

const wedge = 'M18 8H102Q118 8 109 22L70 82Q60 96 50 82L11 22Q2 8 18 8z';
/** Points down at a field, 120 × 100. */
export const pointer = (): Svg =>
  ink(wedge, 16, { filter: shadow(4, 3, 0.5) }) + path(wedge, { fill: lin(['#ff9c8c', '#f2344a', '#bd0c3c']) }) + metalEdge(wedge, 8);

/** A mallet on the way to the drum. */
export const mallet = (): Svg =>
  solid([
    { d: 'M120 90L140 90L148 246L112 246z', c: ['#ffd08a', '#b8702c', '#5c2c0c'], soft: 4 },
    { d: oval(130, 66, 54), c: ['#ff9c8c', '#f2344a', '#8c0c34'], round: true, soft: 6, seam: 6 },
  ]);
