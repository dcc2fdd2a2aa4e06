import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Stop, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, symbolDrawing } from '../../../assets/package.ts';

type Tones = readonly [Stop, Stop, Stop];
const gold: Tones = ['#fffab8', '#ffc42c', '#a85a04'];
const iron: Tones = ['#8a90a8', '#40465c', '#12141f'];

const leaf = 'M128 128Q52 122 62 66Q74 24 106 44Q122 54 128 70Q134 54 150 44Q182 24 194 66Q204 122 128 128z';
const goldenClover = (): Svg =>
  solid([{ d: 'M122 128Q132 190 168 232L150 244Q112 200 112 130z', c: gold, soft: 5 }]) +
  solid(
    [0, 90, 180, 270].map((degrees) => ({ d: leaf, c: gold, soft: 7, seam: 5, transform: `translate(0 -6) rotate(${degrees} 128 128)` })),
  ) +
  path(oval(128, 122, 9), { fill: '#fffbe0' });

/** On three feet, with the fire beneath it. */
const kettle = (metal: Tones, soup: string) => (): Svg =>
  each(5, (i) =>
    turn(-30 + 15 * i, 130, 232, path('M130 236Q106 206 130 168Q154 206 130 236z', { fill: i % 2 ? '#ffb42c' : '#ff6a2c', opacity: 0.95 })),
  ) +
  solid([
    { d: 'M62 188L44 232L62 236L84 196zM198 188L216 232L198 236L176 196z', c: iron, soft: 4 },
    { d: 'M24 84Q130 58 236 84Q246 210 130 214Q14 210 24 84z', c: metal, soft: 12, gloss: [oval(72, 126, 14, 30)] },
    { d: oval(130, 80, 112, 26), c: metal, soft: 6, seam: 6 },
  ]) +
  path(oval(130, 80, 92, 17), { fill: soup }) +
  each(5, (i) => line(oval(70 + 30 * i, 78 + (i % 2) * 6, 7, 4), '#ffffff', 3, { opacity: 0.7 }));

const shared = {
  moreSymbols: { 'golden-clover': goldenClover },
  pictures: { kettle: drawing(260, 244, kettle(gold, '#5ad06a'), { over: 12 }), clover: symbolDrawing(90, goldenClover) },
} as const;

export default [
  {
    machine: 613,
    name: 'Clover Kettles',
    level: 10,
    scenery: 'meadow',
    light: 'sun after rain',
    frame: 'stone',
    symbols: ['four-leaf-clover', 'pot-of-food', 'rainbow', 'harp', 'beer-mug'],
    tune: { beatsAMinute: 122, root: 62, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 613 },
    ...shared,
  },
  {
    machine: 635,
    name: 'Autumn Kettles',
    level: 88,
    scenery: 'meadow',
    light: 'copper autumn',
    frame: 'timber',
    symbols: ['maple-leaf', 'pot-of-food', 'four-leaf-clover', 'chestnut', 'pear'],
    tune: { beatsAMinute: 108, root: 57, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 635 },
    ...shared,
    pictures: { ...shared.pictures, kettle: drawing(260, 244, kettle(['#f8c8a0', '#c8683c', '#5c2010'], '#ffb43c'), { over: 12 }) },
  },
] satisfies Face[];
