import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, type Stop, type Svg, within } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

type Tones = readonly [Stop, Stop, Stop];
const leather: Tones = ['#e8b06c', '#a0602c', '#4c2008'];
const dark: Tones = ['#b87840', '#6c3814', '#2c1004'];
const gold: Tones = ['#fff8b0', '#ffc02c', '#a85404'];
const bands = ['#ff4a5a', '#ff9a2e', '#ffe04a', '#4ad06a', '#3aa8ff', '#9a5cff'] as const;

const body = 'M36 104Q128 78 220 104L236 206Q128 244 20 206z';
const flap = 'M28 74Q128 44 228 74L222 134Q128 186 34 134z';
const satchel = (paint: Svg) =>
  solid([
    { d: 'M62 82Q66 16 128 16T194 82H172Q168 38 128 38T84 82z', c: dark },
    { d: body, c: leather, soft: 9 },
    { d: flap, c: leather, soft: 9, seam: 7 },
  ]) +
  paint +
  solid(
    [
      { d: box(104, 134, 48, 54, 10), c: gold, soft: 6 },
      { d: box(118, 148, 20, 26, 4), c: dark, soft: 3 },
    ],
    { line: 8, drop: false },
  );
const plain = () => satchel(line('M44 122Q128 168 212 122', '#ffd8a0', 4, { 'stroke-dasharray': '10 8' }));
const rainbow = () =>
  satchel(
    within(
      flap,
      each(bands.length, (i) => line(`M10 ${52 + 16 * i}Q128 ${100 + 16 * i} 246 ${52 + 16 * i}`, bands[i]!, 17)),
    ),
  );

const ingot = (): Svg =>
  solid([
    { d: 'M58 62H198L214 116H42z', c: ['#fffbd0', '#ffdc68', '#e89a1c'], soft: 6 },
    { d: 'M42 116H214L242 204H14z', c: gold, soft: 9, seam: 6, gloss: [oval(70, 150, 20, 10)] },
  ]);

export default [
  {
    machine: 591,
    name: 'Rainbow Satchels',
    level: 55,
    scenery: 'clouds',
    light: 'sun after rain',
    frame: 'bulbs',
    symbols: ['rainbow', 'money-bag', 'purse', 'four-leaf-clover', 'sun-behind-cloud'],
    tune: { beatsAMinute: 126, root: 62, scale: 'major', lead: 'reed', beat: 'hand', seed: 260591 },
    moreSymbols: { bag: plain, 'rainbow-bag': rainbow, ingot },
    pictures: { bag: symbolDrawing(150, plain), 'rainbow-bag': symbolDrawing(150, rainbow), ingot: symbolDrawing(150, ingot) },
  },
] satisfies Face[];
