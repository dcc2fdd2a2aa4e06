import { INK, type Tones } from '../colours.ts';
import { GOLD, label } from '../letters.ts';
import { bevel, rays, shadow } from '../light.ts';
import { box, oval, poly, ring, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, ink, lin, path, rad, within } from '../svg.ts';

/** A sign with bulbs; the greater the jackpot, the more stars. */
const jackpot = (word: string, stars: number, tones: Tones) => () => {
  const sign = poly(ring(128, 128, 12, 116, 15));
  const fromMiddle = (i: number) => i - (stars - 1) / 2;
  return (
    ink(sign, 12, { filter: shadow(5, 4, 0.5) }) +
    path(sign, { fill: lin(GOLD), stroke: lin(GOLD), 'stroke-width': 4, 'stroke-linejoin': 'round', filter: bevel(5, '#8a3c00') }) +
    ink(oval(128, 128, 94)) +
    path(oval(128, 128, 90), { fill: rad(tones, [0.5, 0.35, 0.7]) }) +
    within(oval(128, 128, 90), rays(128, 128, 110, 16, '#fff', 0.5)) +
    path(
      ring(128, 128, 12, 105, 0)
        .map(([x, y]) => oval(x, y, 6))
        .join(''),
      { fill: '#fffbe0', stroke: '#a04a00', 'stroke-width': 2 },
    ) +
    each(stars, (i) =>
      solid([{ d: star(128 + fromMiddle(i) * 40, 62 + Math.abs(fromMiddle(i)) * 8, 5, 20, 9.5), c: GOLD, soft: 2 }], {
        line: 8,
        drop: false,
      }),
    ) +
    path(box(4, 100, 248, 74, 16), { fill: INK, filter: shadow(4, 4, 0.5) }) +
    path(box(10, 106, 236, 62, 12), { fill: lin(GOLD), filter: bevel(3, '#8a3c00') }) +
    path(box(17, 113, 222, 48, 8), { fill: lin([tones[1], tones[2]]) }) +
    label(word, 128, 137, 60, { fill: ['#ffffff', '#fff3b8', '#ffd048'], max: 206, lineWidth: 9 })
  );
};

export const jackpots = {
  mini: jackpot('MINI', 1, ['#b8ff9a', '#22b455', '#04603d']),
  minor: jackpot('MINOR', 2, ['#a0ecff', '#1f86f0', '#0a2f92']),
  major: jackpot('MAJOR', 3, ['#f0b8ff', '#a035ea', '#460d92']),
  grand: jackpot('GRAND', 4, ['#ffc49a', '#f0263c', '#86062c']),
};
