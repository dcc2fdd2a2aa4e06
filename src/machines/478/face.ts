import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { at, path, rad, type Svg, turn } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';

const edge = box(12, 12, 232, 232, 34);
const leaf = (x: number, y: number, degrees: number) => turn(degrees, x, y, at(x - 45, y - 45, 0.35, noto('fallen-leaf')));
/** Leaves in the corners of a golden frame. */
const wreath = (): Svg =>
  path(edge, { fill: 'none', stroke: '#6a2c04', 'stroke-width': 24 }) +
  path(edge, { fill: 'none', stroke: '#ffc23a', 'stroke-width': 14 }) +
  leaf(38, 38, 0) +
  leaf(218, 38, 90) +
  leaf(218, 218, 180) +
  leaf(38, 218, 270);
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
      'leaf-in-wreath': () => glow() + at(48, 48, 0.62, noto('fallen-leaf')) + wreath(),
    },
  },
] satisfies Face[];
