import { halo } from '../../../../assets/draw/light.ts';
import { flatNoto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { at, each, lin, line, path, type Svg, within } from '../../../../assets/draw/svg.ts';

/** The mail train crosses the viaduct. */
export const trainOnBridge = (): Svg =>
  at(700, 374, 1, flatNoto('locomotive', 62)) + each(3, (i) => at(760 + i * 56, 376, 1, flatNoto('railway-car', 60)));

/** What the mail car carries, where upright screens see it, too. */
export const mail = (): Svg =>
  [128, 254]
    .map(
      (y, row) =>
        path(box(484, y, 312, 12, 4), { fill: lin(['#c88850', '#6c3c20']) }) +
        ['love-letter', 'wrapped-gift', 'closed-mailbox-with-raised-flag', 'teddy-bear']
          .map((name, i) => at(496 + ((i + row * 2) % 4) * 74, y - 62, 1, flatNoto(name, 62)))
          .join(''),
    )
    .join('') +
  at(492, 584, 1, flatNoto('luggage', 96)) +
  at(704, 590, 1, flatNoto('wrapped-gift', 92));

const brass = () => lin(['#ffe9a0', '#d89a3c', '#8a4c14']);
const velvet = () => lin(['#c8344c', '#8a1434', '#5a0c28']);
const [sill, floor] = [400, 640];

/** Mountains pass by in the moonlight. */
function window(turn: number): Svg {
  const pane = box(-92, 130, 184, 240, 20);
  const peaks = [-120 - turn * 22, -30 + turn * 14, 70 - turn * 10];
  return (
    path(box(-104, 118, 208, 264, 28), { fill: brass(), stroke: '#2b0a3d', 'stroke-width': 5 }) +
    within(
      pane,
      path(pane, { fill: lin(['#141c5c', '#3a4aa8', '#9a8ad0']) }),
      each(9, (i) => path(oval(-80 + ((i * 61 + turn * 17) % 160), 146 + ((i * 37) % 80), 1.8), { fill: '#ffffff' })),
      peaks.map((x) => path(poly([[x - 90, 372], [x, 232], [x + 90, 372]]), { fill: '#4a4a90' }) + path(poly([[x - 26, 272], [x, 232], [x + 26, 272], [x + 8, 264], [x - 8, 276]]), { fill: '#eef0ff' })).join(''), // prettier-ignore
      path(box(-100, 344, 200, 40), { fill: '#20305c' }),
    ) +
    path('M-104 112H-40Q-52 220 -104 300z', { fill: velvet() }) +
    path('M104 112H40Q52 220 104 300z', { fill: velvet() })
  );
}

const lamp = (): Svg =>
  halo(0, 210, 110, '#ffd27a', 0.7) +
  path(box(-4, 214, 8, 44, 4), { fill: brass() }) +
  path('M-24 222L-13 184H13L24 222z', { fill: '#fff0b8' });

/** Laid for two. */
const table = (meal: string): Svg =>
  path(box(-8, 500, 16, 150), { fill: brass() }) +
  path('M-86 486H86L96 560Q72 576 48 560T0 560T-48 560T-96 560z', { fill: lin(['#ffffff', '#e8d8e8']) }) +
  path(box(-92, 478, 184, 14, 7), { fill: '#ffffff' }) +
  at(-70, 420, 1, flatNoto('teapot', 64)) +
  at(8, 420, 1, flatNoto(meal, 64));

const seat = (): Svg =>
  path(box(-36, 420, 72, 236, 26), { fill: velvet(), stroke: '#3c0a20', 'stroke-width': 4 }) +
  line('M-20 440V640M0 436V640M20 440V640', '#ffb0a0', 2, { opacity: 0.35 });

/** The dining car: wood and velvet, a table at each window. */
export const diningCar = (): Svg =>
  path(box(0, 0, 1280, 720), { fill: lin(['#8a4a2c', '#a8602c', '#7a3c20']) }) +
  path(box(0, 0, 1280, 64), { fill: lin(['#f0d8b0', '#b88a5c']) }) +
  path(box(0, 62, 1280, 8), { fill: brass() }) +
  path(box(0, sill, 1280, floor - sill), { fill: lin(['#6a2c1c', '#4a1c14']) }) +
  path(box(0, sill - 6, 1280, 8), { fill: brass() }) +
  path(box(0, floor, 1280, 80), { fill: lin(['#7a1c34', '#3c0c20']) }) +
  each(5, (i) => at(100 + i * 270, 0, 1, window(i))) +
  each(4, (i) => at(235 + i * 270, 0, 1, lamp())) +
  each(5, (i) => at(100 + i * 270, 0, 1, table(i % 2 ? 'shortcake' : 'steaming-bowl'))) +
  each(4, (i) => at(235 + i * 270, 0, 1, seat()));
