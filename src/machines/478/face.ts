import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { at, path, rad, type Svg, turn } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';

const leaf = (x: number, y: number, degrees: number) => turn(degrees, x + 32, y + 32, at(x, y, 0.27, noto('fallen-leaf')));
/** Leaves round the edge of a symbol. */
const wreath = (): Svg =>
  path(box(10, 10, 236, 236, 34), { fill: 'none', stroke: '#7a3408', 'stroke-width': 18 }) +
  path(box(10, 10, 236, 236, 34), { fill: 'none', stroke: '#ffc23a', 'stroke-width': 9 }) +
  leaf(-6, -6, 0) +
  leaf(192, -4, 90) +
  leaf(190, 190, 180) +
  leaf(-6, 190, 270);
const glow = (): Svg =>
  path(box(14, 14, 228, 228, 30), {
    fill: rad([
      ['#ffe27a', 0, 0],
      ['#ffd040', 0.7, 0.12],
      ['#ff9a1e', 1, 0.5],
    ]),
  });

export default [
  {
    machine: 478,
    name: 'Unhurried Snail',
    level: 16,
    scenery: 'pond',
    light: 'amber autumn',
    frame: 'timber',
    symbols: ['snail', 'beaver', 'mushroom', 'fallen-leaf', 'bug'],
    tune: { beatsAMinute: 84, root: 60, scale: 'major', lead: 'reed', beat: 'soft', seed: 478 },
    moreSymbols: {
      shell: () => halo(128, 128, 126, '#fff0a0', 0.7) + coin(128, 128, 118) + at(54, 52, 0.58, noto('spiral-shell')),
      wreath,
      glow,
    },
  },
] satisfies Face[];
