import { GOLD, label } from '../../../assets/draw/letters.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, poly, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

const wax = ['#fff0a0', '#ffb81e', '#b86408'];
const pollen = (): Svg =>
  halo(128, 128, 124, '#ffe46a', 0.8) +
  solid(ring(128, 128, 6, 62).map(([x, y]) => ({ d: oval(x, y, 38), c: ['#fffbc0', '#ffc42e', '#d87a0a'], round: true }))) +
  solid([{ d: oval(128, 128, 54), c: ['#fff6b0', '#ffa81e', '#b85a06'], round: true }], { line: 8, drop: false }) +
  glint(150, 96, 24);
/** A cell of the comb with its lid on. */
const closedCell = (): Svg =>
  solid([
    { d: poly(ring(128, 128, 6, 120)), c: wax, soft: 9 },
    { d: poly(ring(128, 128, 6, 86)), c: ['#ffdc7a', '#e08a14', '#8c4406'], seam: 4 },
  ]) + label('?', 128, 182, 140, { fill: GOLD, max: 130 });
const swarm = (): Svg =>
  halo(128, 116, 124, '#fff08a', 0.9) +
  at(-6, 28, 0.52, noto('honeybee')) +
  at(130, 22, 0.48, noto('honeybee')) +
  at(62, -14, 0.6, noto('honeybee')) +
  label('WILD', 128, 214, 90, { fill: GOLD, max: 236 });
const hive = (): Svg =>
  solid([
    { d: box(70, 14, 116, 52, 26), c: wax },
    { d: box(46, 54, 164, 56, 28), c: wax },
    { d: box(28, 98, 200, 58, 29), c: wax },
    { d: box(34, 146, 188, 56, 28), c: wax },
    { d: box(58, 192, 140, 50, 25), c: wax },
    { d: oval(128, 152, 32, 36), c: ['#6a3408', '#3c1804'], high: 0 },
  ]) + each(3, (i) => glint(80 + 44 * i, 40 + 18 * i, 14));

export default [
  {
    machine: 400,
    name: 'Humming Hive',
    level: 22,
    scenery: 'meadow',
    light: 'honey afternoon',
    frame: 'timber',
    symbols: ['honeybee', 'honey-pot', 'sunflower', 'bear', 'own:butterfly'],
    tune: { beatsAMinute: 84, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 400 },
    moreSymbols: { pollen, 'closed-cell': closedCell, swarm },
    pictures: { pollen: symbolDrawing(96, pollen), hive: symbolDrawing(150, hive), bee: icon('honeybee', 72) },
  },
] satisfies Face[];
