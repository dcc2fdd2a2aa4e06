import { FRAME, INK } from '../../../../../assets/draw/colours.ts';
import { SILVER } from '../../../../../assets/draw/letters.ts';
import { bevel, shadow } from '../../../../../assets/draw/light.ts';
import { box, oval } from '../../../../../assets/draw/shapes.ts';
import { at, each, ink, lin, line, path, rad, type Svg, turn } from '../../../../../assets/draw/svg.ts';
import { heaps } from '../../../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../../../assets/package.ts';

const steel = ['#f4f8ff', '#a8b8d4', '#5c6c90', '#8494b8'];

/** Wall of the vault, with a round hole full of gold. */
const wall = (): Svg =>
  ink(box(4, 4, 192, 192, 26), 10, { filter: shadow(5, 7, 0.55) }) +
  path(box(4, 4, 192, 192, 26), { fill: lin(['#7c8cb0', '#3c4a70', '#1e2848']), filter: bevel(5, '#0a1024') }) +
  each(4, (i) => path(oval(i % 2 ? 178 : 22, i < 2 ? 22 : 178, 7), { fill: lin(steel), stroke: INK, 'stroke-width': 2 })) +
  path(oval(100, 100, 82), { fill: rad(['#ffe25a', '#b85a04', '#2a0e02'], [0.5, 0.6, 0.6]) }) +
  at(30, 74, 0.55, heaps[3]!()) +
  line(oval(100, 100, 83), lin(FRAME), 7);

/** The door: steel bolts and a wheel to turn. */
const door = (): Svg =>
  ink(oval(84, 84, 80), 8, { filter: shadow(4, 6, 0.6) }) +
  path(oval(84, 84, 80), { fill: lin(steel), filter: bevel(5, '#1e2848') }) +
  path(oval(84, 84, 66), { fill: rad(['#b8c8e4', '#6c7ca4', '#34426a'], [0.4, 0.3, 0.8]), stroke: '#2a3660', 'stroke-width': 3 }) +
  each(12, (i) => turn(i * 30, 84, 84, path(oval(84, 11, 4.5), { fill: lin(SILVER), stroke: INK, 'stroke-width': 1.5 })));

const handle = (): Svg =>
  each(3, (i) => turn(i * 60, 40, 40, ink(box(35, 2, 10, 76, 5), 5) + path(box(35, 2, 10, 76, 5), { fill: lin(FRAME) }))) +
  ink(oval(40, 40, 15), 5) +
  path(oval(40, 40, 15), { fill: lin(['#fff6b8', '#ffc21f', '#b85a04']), filter: bevel(2) });

/** A green display. */
const display = (): Svg =>
  ink(box(2, 2, 96, 28, 7), 4) + path(box(2, 2, 96, 28, 7), { fill: lin(['#02180c', '#0a4424']), stroke: '#a8b8d4', 'stroke-width': 2.5 });

export default art('JackpotVault', {
  pictures: {
    wall: drawing(200, 200, wall, { over: 20 }),
    door: drawing(168, 168, door, { over: 20 }),
    handle: drawing(80, 80, handle, { over: 8 }),
    display: drawing(100, 32, display, { slice: [12, 0, 12, 0] }),
  },
});
