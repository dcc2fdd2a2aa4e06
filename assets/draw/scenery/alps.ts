import { box, oval, star } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';
import { fir, house, rock } from './things.ts';

/** White peaks over green slopes, with a viaduct and a chalet. */
export const alps = painted((p) => {
  const peak = (distance: number) =>
    p.shaded('M-260 40L-90 -190L-56 -172L0 -290L70 -180L104 -196L270 40z', '#6c84b8', distance) +
    p.flat(
      'M-90 -190L-56 -172L0 -290L70 -180L104 -196L140 -144L96 -158L70 -126L36 -166L6 -120L-28 -154L-62 -122L-84 -150L-128 -138z',
      '#ffffff',
      distance * 0.4,
    ) +
    p.flat('M0 -290L70 -180L104 -196L270 40H50L-6 -110L18 -190z', '#28388c', distance, 0.28);
  const span = () =>
    p.shaded('M-41 -110H41V40H29V-56a29 32 0 0 0 -58 0V40H-41z', '#d8c4b0', 0.2) + p.flat(box(-41, -116, 82, 8), '#8c7478', 0.2);
  const chalet =
    house(p, '#c07c3c', '#702c24', 104) +
    p.stroke('M-68 -44H68M-68 -30H68', '#6a3418', 4) +
    each(9, (i) => p.flat(oval(i * 16 - 64, -49, 5), '#f83c50'));
  return [
    p.heavens(0.22, 0.2, 44),
    p.row(0.6, 380, 0.8, () => peak(0.7), 0.7),
    p.pair(0.15, 0.66, 1.15, peak(0.2)),
    p.ridge(0.68, 16, '#58a858', 0.35),
    p.row(0.72, 82, 0.8, span),
    p.ridge(0.745, 14, '#68c040', 0.05, 5),
    p.show(0.83, 0.79, 1, chalet),
    p.ridge(0.82, 10, '#3ca038'),
    p.pair(0.1, 0.86, 1.15, fir(p), at(-80, 16, 1.2, fir(p))),
    p.put(0.19, 0.86, 0.7, rock(p)),
    p.strew(110, 0.83, 1, () => p.flat(star(0, 0, 5, 7, 4), p.pick(['#ffffff', '#ffe04a', '#6a8cff', '#ff8ac0']))),
  ];
});
