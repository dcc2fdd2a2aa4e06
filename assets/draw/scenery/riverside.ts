/*
 * Paints a river town in layers: houses, clock tower and far bank, then the water, then bridge and
 * ferry, and last the near quay. Small windows from one helper are shared by the tower and the
 * bridge's gates. The quay comes after the water because it covers the lower part of it.
 */
import { box, oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';
import { house } from './things.ts';

/** A grey river between a clock tower and a bridge with two gates; a red bus crosses it. */
export const riverside = painted((p) => {
  const stone = '#e0b878';
  // The window reaches from 14 below `y` to about 17 above it, as the curve rises only half as far
  // as its control point.
  const lancet = (x: number, y: number) => p.lamp(`M${x - 6} ${y + 14}v-24q6 -14 12 0v24z`, x, y, 22);
  const clock =
    p.shaded(box(-40, -360, 80, 366), stone) +
    p.stroke('M-40 -360V0M-14 -250V0M14 -250V0M40 -360V0', '#b8844c', 4) +
    p.shaded(box(-49, -364, 98, 92, 3), '#f0cc8c') +
    p.lamp(oval(0, -318, 34), 0, -318, 80) +
    p.stroke('M0 -344v26l16 10', '#40283c', 5) +
    p.shaded('M-49 -364L-30 -414H30L49 -364zM-26 -414L0 -496L26 -414z', '#4c7088') +
    each(4, (i) => lancet(0, i * 54 - 214));
  // The body runs on to 110 below 0, so that it stands in the river under the roadway. `join('')`
  // keeps the array's commas out of the SVG.
  const gate =
    p.shaded(box(-38, -220, 76, 330), stone) +
    p.shaded('M-22 110V20a22 26 0 0 1 44 0V110z', '#5c4858') +
    p.shaded('M-44 -218L0 -300L44 -218z', '#4c7088') +
    [-38, 38]
      .map((x) => p.shaded(box(x - 9, -250, 18, 140, 2), '#f0cc8c') + p.shaded(`M${x - 11} -248L${x} -290L${x + 11} -248z`, '#4c7088'))
      .join('') +
    lancet(-14, -160) +
    lancet(14, -160) +
    lancet(-14, -90) +
    lancet(14, -90);
  // Hangers shorten outwards with the falling cable: the first pair, at 150, is 170 long and the
  // last, at 360, only 16. The bus comes before the gates so that it passes behind them.
  const bridge =
    p.stroke('M-420 40Q-250 20 -130 -190M420 40Q250 20 130 -190', '#5ca8d0', 11) +
    each(8, (i) => p.stroke(`M${-150 - i * 30} 40v${-170 + i * 22}M${150 + i * 30} 40v${-170 + i * 22}`, '#8cc8e8', 4)) +
    p.shaded(box(-130, -150, 260, 20), '#5ca8d0') +
    p.shaded(box(-440, 36, 880, 24), '#5ca8d0') +
    at(-210, 38, 1, p.prop('bus', 84)) +
    at(-130, 0, 1, gate) +
    at(130, 0, 1, gate);
  const lamp =
    p.stroke('M0 0V-150', '#2c3448', 8) +
    p.lamp(oval(0, -166, 17), 0, -166, 90) +
    p.flat('M-14 -184L0 -196L14 -184zM-12 0L-6 -30H6L12 0z', '#2c3448');
  // `row` rounds its count up, so places are at most 90 units apart and the railing's pieces, 90
  // long, meet or overlap without gaps.
  return [
    p.heavens(0.42, 0.2, 46, 6),
    p.row(0.66, 96, 0.8, (i) => house(p, i % 2 ? '#c0a0a0' : '#d8c0a8', '#705070', 90 + p.chance() * 60, 0.7), 0.7),
    p.put(0.155, 0.68, 0.95, clock),
    p.shaded(p.strip(0.665, 0.69), '#a89890', 0.3),
    p.water(0.69, '#3c84a8'),
    p.put(0.84, 0.66, 0.84, bridge),
    p.put(0.32, 0.76, 0.9, p.prop('ferry', 90)),
    p.shaded(p.strip(0.82), '#b8a4a4'),
    p.shaded(p.strip(0.805, 0.83), '#d8c8c4'),
    p.row(0.84, 90, 1, () => p.stroke('M0 0V90M0 30H90', '#907c88', 2.5)),
    p.row(0.81, 250, 1, () => lamp),
  ];
});
