/*
 * Covers the wall with rows of tiles, hangs the window, shelves and pans on it, and lays the
 * counter and cloth over its lower part. Food and pot go on last, standing just above the cloth's
 * edge.
 */
import { lighter } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { at, each, lin, path } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { shelf } from './things.ts';

/** A tiled wall with a window, shelves and pans over a counter with a checked cloth. */
export const kitchen = paintedRoom((p) => {
  const { sky, panel } = p.theme;
  // Converts a 56 unit step into a part of the height, as row expects. Adding the row number to
  // the column makes bright and faint tiles alternate both ways.
  const tiles = (i: number) =>
    p.row(i * ((56 * p.unit) / p.height), 56, 1, (across) =>
      path(box(-27, 0, 53, 53, 5), { fill: '#fff', opacity: (across + i) % 2 ? 0.3 : 0.12 }),
    );
  // Inside this scene the name hides the browser's global window. Bars and curtains follow the
  // view so that they lie in front of it.
  const window =
    p.shaded(box(-92, -116, 184, 232, 12), '#fffaf0') +
    path(box(-78, -102, 156, 204, 4), { fill: lin(sky) }) +
    halo(-24, -44, 56, p.theme.light, 1) +
    p.shaded('M-78 102V60Q-20 30 20 62T78 50V102z', '#58b848') +
    p.stroke('M0 -102V102M-78 0H78', '#fffaf0', 8) +
    p.shaded('M-104 -126H-10Q-24 -30 -76 6L-70 96H-104zM104 -126H10Q24 -30 76 6L70 96H104z', panel[0]) +
    p.stroke('M-114 -126H114', '#8a4c24', 9);
  const pan = (i: number) =>
    at(
      i * 66 - 66,
      0,
      1 - (i % 2) * 0.2,
      p.stroke('M0 0V54', '#40344c', 8),
      p.shaded(oval(0, 82, 33), '#e88040'),
      p.flat(oval(0, 82, 24), '#b05428'),
    );
  const cloth = lighter(p.theme.accent, 0.1);
  // Rounding up leaves no bare wall: a height of 720 at unit 1 needs 10.3 rows and gets 11, the
  // excess vanishing under the counter. The checks arise where upright and level bands cross and
  // the colour is laid twice.
  return [
    each(Math.ceil((0.8 * p.height) / (56 * p.unit)), tiles),
    p.put(0.16, 0.4, 1, window),
    p.put(0.84, 0.27, 0.9, shelf(p, 'jar', 'honey-pot', 'canned-food')),
    p.put(0.84, 0.37, 0.9, p.stroke('M-110 0H110', '#c8d0e0', 7), each(3, pan)),
    p.put(0.5, 0.68, 0.9, shelf(p, 'salt', 'jar', 'teapot')),
    p.shaded(p.strip(0.76, 0.8), '#d89450'),
    p.flat(p.strip(0.8), '#fffaf0'),
    p.row(0.8, 64, 1, () => p.flat(box(0, 0, 32, 400), cloth, 0, 0.5)),
    each(4, (i) => p.flat(p.strip(0.8 + i * 0.06, 0.83 + i * 0.06), cloth, 0, 0.5)),
    p.put(0.14, 0.785, 1, p.prop('potted-plant', 104), at(84, 0, 1, p.prop('bread', 72))),
    p.put(0.82, 0.785, 1, p.prop('bowl-with-spoon', 84)),
  ];
});
