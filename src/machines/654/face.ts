import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { glint } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

/** Round and black, on three feet, with something green in it. */
const cauldron = (): Svg =>
  line('M66 214L52 246M190 214L204 246', INK, 26) +
  solid([
    { d: 'M28 86Q2 150 44 202Q84 240 128 240Q172 240 212 202Q254 150 228 86z', c: ['#7c7494', '#3c3454', '#140c24'], soft: 14 },
    { d: oval(128, 84, 112, 34), c: ['#9c94b4', '#5c5478', '#241c3c'], seam: 6, soft: 5 },
    { d: oval(128, 84, 90, 22), c: ['#e8ff9a', '#6ad42c', '#1c7c1c'], seam: 5, soft: 4 },
  ]) +
  each(5, (i) => path(oval(74 + 27 * i, 78 + (i % 2) * 12, 9 - (i % 3) * 2), { fill: '#e0ffb0', stroke: '#2c8c24', 'stroke-width': 3 })) +
  glint(64, 138, 26);

const ladle = (): Svg =>
  turn(
    34,
    128,
    128,
    solid([
      { d: box(116, 4, 24, 150, 12), c: ['#ffe8b0', '#d8984a', '#7c4414'], soft: 5 },
      { d: 'M56 146H200Q200 232 128 232Q56 232 56 146z', c: ['#ffe8b0', '#d8984a', '#7c4414'], seam: 6, soft: 9 },
      { d: oval(128, 148, 70, 18), c: ['#f0b0ff', '#b03ce8', '#5c0c94'], seam: 5, soft: 4 },
    ]) + each(3, (i) => path(oval(98 + 30 * i, 146 - (i % 2) * 8, 8), { fill: '#ffd8ff' })),
  ) + glint(70, 150, 34);

/** A bundle tied with a ribbon in the colour of its jackpot. */
const bundle = (plant: string, ribbon: Tones) => (): Svg =>
  noto(plant) +
  solid(
    [
      { d: 'M58 168Q128 196 198 168L204 204Q128 232 52 204z', c: ribbon, soft: 6 },
      { d: oval(128, 200, 20), c: ribbon, round: true, seam: 5 },
    ],
    { line: 9 },
  );

export default [
  {
    machine: 654,
    name: 'Simmering Cauldrons',
    level: 106,
    scenery: 'manor',
    light: 'violet fumes',
    colours: { panel: ['#2c8c4c', '#0c3420'] },
    frame: 'stone',
    symbols: ['own:potion', 'pot-of-food', 'frog', 'mushroom', 'own:spell-book'],
    tune: { beatsAMinute: 96, root: 58, scale: 'minor', lead: 'bell', beat: 'soft', seed: 654 },
    moreSymbols: {
      ladle,
      'herb-mini': bundle('herb', ['#c8ff9a', '#3cc03c', '#0c5c24']),
      'herb-minor': bundle('four-leaf-clover', ['#a8f0ff', '#2494e8', '#0c3488']),
      'herb-major': bundle('hyacinth', ['#f0b8ff', '#a035ea', '#460d92']),
      'herb-grand': bundle('hot-pepper', ['#ffc49a', '#f0263c', '#86062c']),
    },
    pictures: { cauldron: symbolDrawing(140, cauldron) },
  },
] satisfies Face[];
