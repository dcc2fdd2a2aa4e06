/*
 * Lays courses of brick and floorboards, then sets two arched niches against the wall and hangs
 * onions below the beam. Barrels and sacks stand in front, and motes drift over the whole.
 */
import { mix } from '../colours.ts';
import { box, oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { barrel, shelf } from './things.ts';

/** A cool vault under the house: full shelves, barrels and sacks, and strings of onions from the beam. */
export const larder = paintedRoom((p) => {
  const wall = mix('#d8b088', p.theme.panel[0], 0.3);
  // Takes the course first and returns the painter for its bricks. Odd courses shift by 46, half
  // the 92 step, so the joints are staggered; each brick picks its own shade.
  const brick = (i: number) => () => p.flat(box((i % 2) * 46 - 44, 0, 88, 38, 8), p.pick(['#f0cca0', '#b88458', '#e0b080']), 0, 0.4);
  // Each argument is one shelf, listed from the bottom up: they sit at -12, -124 and -236.
  const niche = (...shelves: readonly (readonly string[])[]) =>
    p.shaded('M-146 8V-270Q-146 -390 0 -390Q146 -390 146 -270V8z', '#f4d4a4') +
    p.flat('M-126 8V-264Q-126 -368 0 -368Q126 -368 126 -264V8z', '#4c2430') +
    shelves.map((props, i) => at(0, -12 - i * 112, 1, shelf(p, ...props))).join('');
  // Bulbs alternate sides of the cord, 19 apart, so i = 3 hangs at -13, 53. The tip is part of the
  // same path and shares its shading.
  const onions = (natural: string) =>
    p.stroke('M0 -90V120', '#d8b070', 4) +
    each(7, (i) => p.shaded(oval(i % 2 ? -13 : 13, i * 19 - 4, 15, 17) + `M${i % 2 ? -13 : 13} ${i * 19 - 26}l5 12h-10z`, natural));
  const sack =
    p.shaded('M-44 4Q-62 -50 -30 -82H30Q62 -50 44 4z', '#e8c890') +
    p.shaded('M-36 -78Q0 -118 36 -78Q0 -66 -36 -78z', '#ffe8b0') +
    p.stroke('M-32 -78H32', '#a06830', 6);
  // At a height of 720 and unit 1 the wall needs 14.06 courses and gets 15. The floor must follow,
  // as it covers the overhang.
  return [
    p.shaded(p.strip(0, 0.82), wall),
    each(Math.ceil((0.82 * p.height) / (42 * p.unit)), (i) => p.row((i * 42 * p.unit) / p.height, 92, 1, brick(i))),
    p.put(0.145, 0.72, 0.94, niche(['honey-pot', 'jar', 'honey-pot'], ['canned-food', 'jar', 'bread'], ['jar', 'honey-pot', 'jar'])),
    p.put(0.855, 0.72, 0.94, niche(['cheese-wedge', 'bread', 'jar'], ['honey-pot', 'amphora', 'jar'], ['jar', 'canned-food', 'jar'])),
    p.shaded(p.strip(0.82), '#8c5438'),
    each(5, (i) => p.row(0.83 + i * 0.04, 120, 1, () => p.flat(box((i % 2) * 60 - 57, 0, 114, 25, 6), '#c08858', 0, 0.6))),
    p.shaded(p.strip(0, 0.115), '#80482c'),
    p.row(0.13, 190, 1, (i) => onions(i % 2 ? '#e8784c' : '#fff0e0'), 0.2),
    p.put(0.07, 0.87, 1.05, barrel(p), at(68, 4, 0.9, barrel(p))),
    p.put(0.235, 0.85, 0.95, sack),
    p.put(0.78, 0.86, 1, sack, at(84, 6, 1.05, sack)),
    p.put(0.93, 0.87, 1.1, barrel(p)),
    p.motes(24),
  ];
});
