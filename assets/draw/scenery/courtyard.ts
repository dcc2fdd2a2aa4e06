/*
 * Sets a rose-covered balcony, an arcade, hedges and an urn into a garden, listed from the sky
 * forward. Roses and vines are small helpers shared by the larger pieces. Vines scatter their
 * leaves by chance, whereas the hedge is a constant with fixed flowers, so its copies along the
 * row look alike.
 */
import { box, oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';

/** A castle's garden by evening: a balcony over climbing roses, an arcade, and a path between hedges. */
export const courtyard = painted((p) => {
  const stone = '#e8d0c8';
  const rose = (i: number) =>
    p.shaded(oval(0, 0, 12), ['#f04870', '#ff88a8', '#e82850'][i % 3]!) + p.stroke('M-5 1q5 -10 10 0q-4 8 -8 2', '#a01440', 2.5);
  // Leaves are laid first and half as many roses after them, so blossoms stay on top. Both spread
  // over the given width around the origin and upwards from 0 to the given height.
  const vine = (count: number, wide: number, high: number) =>
    each(count, (i) =>
      at((p.chance() - 0.5) * wide, -p.chance() * high, 1, p.shaded(oval(0, 0, 22 + p.chance() * 12, 17), i % 2 ? '#2c8c48' : '#48a858')),
    ) + each(Math.floor(count / 2), (i) => at((p.chance() - 0.5) * wide, -p.chance() * high, 0.8 + p.chance() * 0.5, rose(i)));
  // Order matters here: the lit doorway comes first, then its bars and curtains, then the
  // balustrade. The handrail follows the posts and hides their top 4 units, and the vines go over
  // it all.
  const balcony =
    p.rounded(box(-130, -470, 260, 480), stone) +
    p.shaded('M-156 -464L-130 -520H130L156 -464z', '#a85468') +
    p.lamp('M-46 -222V-330a46 52 0 0 1 92 0V-222z', 0, -290, 130) +
    p.stroke('M0 -380V-222M-46 -290H46', '#a06048', 5) +
    p.shaded('M-52 -222V-330a52 58 0 0 1 24 -48L-30 -222zM52 -222V-330a52 58 0 0 0 -24 -48L30 -222z', '#c83c60') +
    p.shaded('M-116 -200H116L84 -160H-84z', '#fff0e8') +
    each(11, (i) => p.rounded(box(i * 21 - 111, -254, 11, 52, 5), '#fffaf4')) +
    p.shaded(box(-122, -264, 244, 14, 6), '#fff0e8') +
    at(-66, 0, 1, vine(46, 110, 250)) +
    at(84, 0, 1, vine(26, 70, 190));
  const arch =
    p.shaded('M-80 4V-210H80V4H50V-100a50 56 0 0 0 -100 0V4z', stone, 0.2) + p.shaded(box(-84, -222, 168, 16, 3), '#fff0e8', 0.2);
  const hedge =
    p.shaded(box(-70, -58, 140, 64, 26), '#2c8448') + each(9, (i) => at(((i * 47) % 120) - 60, -14 - ((i * 29) % 36), 0.75, rose(i)));
  const urn = p.shaded('M-12 4H12L8 -22H-8zM-30 -72H30Q28 -26 0 -20Q-28 -26 -30 -72z', '#fff0e8') + at(0, -72, 0.9, vine(9, 52, 46));
  // The paving stripes spread from 90 apart at the far edge to 190 apart 300 units lower, which
  // makes the path seem to recede.
  return [
    p.heavens(0.5, 0.24, 72, 3),
    p.row(0.7, 120, 0.9, () => p.shaded('M-26 4Q-34 -120 0 -190Q34 -120 26 4z', '#3c7858', 0.55), 0.5),
    p.row(0.77, 158, 1, () => arch),
    p.shaded(p.strip(0.77), '#d8b8b0'),
    p.put(
      0.5,
      0.77,
      1,
      each(21, (i) => p.flat(`M${(i - 10) * 90} 0h44L${(i - 10) * 190 + 90} 300h-94z`, '#f8dcd0', 0, 0.5)),
    ),
    p.put(0.15, 0.8, 0.94, balcony),
    p.row(0.84, 142, 1, () => hedge),
    p.put(0.84, 0.83, 1.3, urn),
    p.show(0.84, 0.5, 1, p.prop('dove', 76)),
    p.motes(26),
  ];
});
