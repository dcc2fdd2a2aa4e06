/*
 * Paints a pond between two mirrored banks, from the sky down to the reeds. A willow is built from
 * a trunk, a crown and hanging twigs, and its distance sets how far its colours fade. Water must
 * come before banks, pads and reflections, which lie on it.
 */
import { box, oval } from '../shapes.ts';
import { at, each, group, turn } from '../svg.ts';
import { painted } from './painter.ts';
import { grass } from './things.ts';

/** Willows over still water, with reeds and lily pads in front. */
export const pond = painted((p) => {
  // A twig starts near the middle of the crown and spreads outwards as it falls. Twig 3 has x =
  // -76, so it runs from -22.8 to -83.6 and ends at -111.
  const twig = (i: number, distance: number) => {
    const x = (i - 7) * 19;
    return p.stroke(`M${x * 0.3} -290Q${x * 1.1} -310 ${x * 1.1} ${-70 - ((i * 37) % 70)}`, i % 2 ? '#7cc848' : '#48a840', 11, distance);
  };
  const willow = (distance: number) =>
    p.rounded('M-30 6Q-8 -90 -16 -260H14Q14 -90 34 6z', '#7a4c2c', distance) +
    p.shaded(oval(0, -236, 122, 76), '#2c8838', distance) +
    each(15, (i) => twig(i, distance));
  const pad = () => p.shaded('M0 0L34 -10A44 16 0 1 0 43 4z', '#3cb04c');
  // Stalk and head use the same `(i % 3) * 22`, so the stalk sticks out 10 units above the head at
  // all three heights.
  const reed = (i: number) =>
    turn(
      (i - 2) * 9,
      0,
      30,
      p.stroke(`M0 0V${-150 - (i % 3) * 22}`, '#489030', 4),
      p.rounded(box(-6, -140 - (i % 3) * 22, 12, 46, 6), '#8a4820'),
    );
  // The first willow in the pair is its reflection: the negative y scale flips it below the bank
  // and flattens it to 0.55. The number of motes follows the night, from none at 0 to 30 at 0.5.
  return [
    p.heavens(0.5, 0.26),
    p.row(0.58, 110, 1, () => p.shaded(oval(0, -10, 76, 60), '#3c9c58', 0.65), 1),
    p.ridge(0.58, 6, '#68b848', 0.3),
    p.water(0.62, '#24a8c0'),
    p.pair(
      0.14,
      0.63,
      1,
      group({ opacity: 0.25, transform: 'scale(1 -0.55)' }, willow(0.2)),
      p.shaded('M-240 8Q0 -40 170 8z', '#58b040'),
      at(0, -8, 1.1, willow(0.05)),
    ),
    p.strew(26, 0.7, 0.98, pad),
    p.put(0.19, 0.8, 1, at(0, -8, 1.4, pad()), p.prop('lotus', 84)),
    p.put(0.8, 0.75, 0.8, at(0, -8, 1.4, pad()), p.prop('lotus', 84)),
    p.pair(0.11, 0.92, 1.1, each(5, reed), at(0, 10, 1.4, grass(p, '#38943c'))),
    p.motes(Math.round(p.theme.night * 60)),
  ];
});
