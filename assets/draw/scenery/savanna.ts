import { painted } from './painter.ts';
import { grass } from './things.ts';

/** A huge sun over a flat peak, umbrella trees and tall grass. */
export const savanna = painted((p) => {
  const tree = (distance: number) =>
    p.stroke('M0 0Q8 -70 -4 -110L-56 -176M-2 -104L48 -180M-26 -138L-6 -186', '#5a3018', 11, distance) +
    p.shaded('M-128 -172Q-112 -206 -58 -206Q-20 -236 36 -216Q108 -214 130 -176Q0 -156 -128 -172z', '#548c28', distance);
  const peak =
    p.shaded('M-330 10Q-170 -60 -76 -190H56Q160 -60 340 10z', '#7868a8', 0.5) +
    p.flat('M-76 -190H56L92 -144L52 -156L24 -132L-8 -158L-44 -136L-62 -156L-112 -144z', '#ffffff', 0.2);
  return [
    p.heavens(0.17, 0.44, 112, 3),
    p.put(0.82, 0.64, 1.1, peak),
    p.ridge(0.64, 6, '#e8bc50', 0.35),
    p.row(0.66, 900, 0.3, () => tree(0.45), 1),
    p.ridge(0.73, 12, '#e0a034', 0.1),
    p.put(0.16, 0.77, 1.15, tree(0)),
    p.put(0.87, 0.76, -0.8, tree(0.1)),
    p.ridge(0.83, 10, '#b87424'),
    p.row(0.86, 46, 0.9, () => grass(p, p.pick(['#e8b440', '#c89428', '#a8a030'])), 1),
    p.row(0.97, 50, 1.3, () => grass(p, '#9c6420'), 1),
  ];
});
