import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { at, each, path, turn } from '../svg.ts';
import { painted } from './painter.ts';
import { festive } from './things.ts';

/** Floodlights over full stands, a track and the turf. */
export const stadium = painted((p) => {
  const { panel, light, night } = p.theme;
  const lit = Math.min(1, 0.1 + 2.5 * night); // by day they are switched off
  const fan = () =>
    p.flat(box(-8, -8, 16, 18, 6), p.pick(festive), 0.15) + p.flat(oval(0, -13, 5.5), p.pick(['#ffd0a8', '#d8986c', '#8c5838']), 0.15);
  const tier = (i: number) =>
    p.shaded(p.strip(0.44 + i * 0.032, 0.48 + i * 0.032), panel[i % 2]!, 0.2) + p.row(0.458 + i * 0.032, 24, 0.85 + i * 0.03, fan, 0.35);
  const mast =
    p.stroke('M-10 0L-4 -170M10 0L4 -170M-9 -20L7 -60L-6 -100L5 -140', '#7c88b0', 7) +
    at(0, -196, 1, turn(-32, 0, 0, p.beam(0, 620, 190, 0.5 * lit))) +
    p.shaded(box(-56, -228, 112, 62, 8), '#3c4468') +
    halo(0, -196, 170, light, 0.8 * lit) +
    each(8, (i) => path(oval((i % 4) * 26 - 39, i < 4 ? -211 : -184, 10), { fill: '#fff' }));
  return [
    p.heavens(0.5, 0.16, 36, 3),
    p.shaded(p.strip(0.42, 0.445), '#f0f4ff', 0.15),
    p.row(0.42, 120, 1, (i) => p.stroke('M0 0V-40', '#f0f4ff', 2.5) + p.flat('M0 -40l28 9l-28 9z', festive[i % 5]!)),
    each(7, tier),
    p.flat(p.strip(0.665, 0.72), '#fffaf0'),
    p.row(0.67, 130, 1, (i) => p.shaded(box(-62, 0, 124, 24, 4), festive[i % 5]!)),
    p.shaded(p.strip(0.71, 0.78), '#e85838'),
    each(3, (i) => p.flat(p.strip(0.725 + i * 0.02, 0.728 + i * 0.02), '#ffffff')),
    p.shaded(p.strip(0.78), '#40c040'),
    p.put(
      0.5,
      0.78,
      1,
      each(15, (i) => p.flat(`M${(i - 7) * 140} 0h70L${(i - 7) * 240 + 120} 300h-120z`, '#188830', 0, 0.4)),
    ),
    p.pair(0.16, 0.43, 0.85, mast),
    p.strew(80, 0.1, 0.9, (i) => turn(i * 47, 0, 0, path(box(-5, -3, 10, 6, 1), { fill: festive[i % 5] }))),
  ];
});
