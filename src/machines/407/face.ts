import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

/** A jar from which saffron wells. */
const saffron = (): Svg =>
  solid(
    [
      { d: 'M70 92C48 76 78 30 128 26C178 30 208 76 186 92Z', c: ['#ffb04a', '#e8540c', '#9a2404'], seam: 6 },
      { d: 'M66 92H190C222 128 220 214 172 234H84C36 214 34 128 66 92Z', c: ['#8ae0e8', '#1c94b0', '#0c4c70'], soft: 8 },
      { d: 'M58 80H198V106H58Z', c: ['#fff3a0', '#ffc02e', '#a85c08'], seam: 5 },
    ],
    { line: 13 },
  ) + each(5, (i) => path(oval(74 + 27 * i, 168, 8, 12), { fill: '#ffd85a' }));

export default [
  {
    machine: 407,
    name: 'Saffron Caravan',
    level: 69,
    scenery: 'desert',
    light: 'saffron dawn',
    frame: 'timber',
    symbols: ['own:camel', 'teapot', 'compass', 'palm-tree', 'own:vase'],
    tune: { beatsAMinute: 93, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 407 },
    moreSymbols: { saffron },
    pictures: { camel: symbolDrawing(200, symbols.camel) },
  },
] satisfies Face[];
