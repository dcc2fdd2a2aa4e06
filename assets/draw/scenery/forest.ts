/*
 * Layers the wood by distance: the firs go from 0.85 to 0.45 and the trunks from 0.3 to 0, each
 * layer painted over the one behind.
 */
import { oval } from '../shapes.ts';
import { painted } from './painter.ts';
import { fern, fir } from './things.ts';

/** Rows of firs behind tall trunks, with shafts of light between them. */
export const forest = painted((p) => {
  // The trunk rises to -3400 so that its top lies far above the picture. Bark and wood take the
  // same distance and fade together.
  const trunk = (distance: number) =>
    p.rounded('M-58 6Q-26 -20 -26 -120L-20 -3400H22L28 -120Q30 -20 62 6z', '#8a5430', distance) +
    p.stroke('M-8 -60V-170M8 -220V-340M-6 -400V-480M22 -330Q70 -360 96 -420', '#5a3018', 6, distance);
  const crown = () => p.shaded(oval(0, 0, 120, 74), p.pick(['#2c9c48', '#1c8040', '#48b048']));
  // The beams follow the far trunks and precede the near ones, so light falls between the two
  // pairs. The crowns come after both.
  return [
    p.heavens(0.5, 0.2, 50, 0),
    p.row(0.62, 70, 1.1, () => fir(p, 0.85), 0.8),
    p.ridge(0.62, 10, '#48a858', 0.7),
    p.row(0.72, 110, 1.4, () => fir(p, 0.45), 0.8),
    p.ridge(0.73, 16, '#48a840', 0.2),
    p.pair(0.225, 0.79, 0.6, trunk(0.3)),
    [0.08, 0.2, 0.55, 0.76, 0.86].map((x) => p.put(x, 0, 1, p.beam(110, p.height / p.unit, 70))).join(''),
    p.ridge(0.83, 12, '#248038'),
    p.pair(0.115, 0.87, 1.1, trunk(0)),
    p.row(0.06, 150, 1, crown, 1),
    p.pair(0.04, 0.92, 1.2, fern(p)),
    p.put(0.85, 0.87, 1, fern(p)),
    p.put(0.17, 0.86, 1, p.prop('mushroom', 92)),
    p.put(0.21, 0.87, -1, p.prop('mushroom', 56)),
    p.motes(40),
  ];
});
