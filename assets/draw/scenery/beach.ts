import { oval, star } from '../shapes.ts';
import { at } from '../svg.ts';
import { painted } from './painter.ts';
import { grass, palmLeaves } from './things.ts';

/** Surf on the sand between leaning palms, an islet far out. */
export const beach = painted((p) => {
  const palm =
    p.rounded('M-20 6Q-10 -200 78 -352L98 -342Q24 -190 22 6z', '#b87c40') +
    p.stroke('M-14 -60l36 6M-6 -120l34 8M8 -180l30 10M26 -236l28 12M48 -292l24 12', '#7a4820', 3) +
    at(88, -350, 1, palmLeaves(p), p.shaded(oval(-10, 16, 14) + oval(14, 20, 14), '#7a4420'));
  const foot = [-30, 28, -12, 12].map((x, i) => at(x, 8 + i, i < 2 ? 0.42 : 0.56, grass(p, i % 2 ? '#3ca048' : '#58b04c'))).join('');
  return [
    p.heavens(0.81, 0.4, 60),
    p.show(0.2, 0.56, 0.22, palm, at(90, 0, 0.7, palm), p.shaded('M-380 20Q0 -220 440 20z', '#48a850', 0.3)),
    p.water(0.56, '#10b8dc'),
    p.ridge(0.715, 12, '#a8f4f0', 0, 9),
    p.ridge(0.74, 12, '#ffffff', 0, 11),
    p.ridge(0.775, 12, '#fcd890'),
    p.strew(70, 0.8, 1, () => p.flat(oval(0, 0, 3, 2), '#c08c48')),
    p.pair(0.09, 0.88, 1.15, p.flat(oval(2, 9, 74, 11), '#e0b268'), palm, foot),
    p.put(0.17, 0.86, 1, p.prop('spiral-shell', 66)),
    p.put(0.83, 0.83, 1, p.shaded(star(0, 0, 5, 26, 11, -70), '#ff6a4a')),
  ];
});
