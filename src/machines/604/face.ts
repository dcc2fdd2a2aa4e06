import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

type Tones = readonly [light: string, middle: string, dark: string];
const iron: Tones = ['#8c94a8', '#4a5068', '#1a1c2c'];
const brass: Tones = ['#ffe89a', '#e8a828', '#8a4c08'];

const wheel = (x: number) => [
  { d: oval(x, 210, 30), c: iron, round: true, seam: 5 } as const,
  { d: oval(x, 210, 11), c: brass, round: true } as const,
];

/** A goods wagon, with what it holds on its door. */
const wagon = (tones: Tones, held: () => Svg) => (): Svg =>
  solid([
    { d: box(4, 178, 248, 18, 8), c: iron },
    { d: box(18, 66, 220, 118, 12), c: tones, soft: 9 },
    { d: 'M8 70Q20 34 56 34H200Q236 34 248 70z', c: iron, seam: 5, soft: 7 },
    { d: box(64, 78, 128, 100, 14), c: ['#fff6dc', '#f4dca8', '#b8884c'], seam: 6 },
    ...wheel(66),
    ...wheel(190),
  ]) + held();

const held = (name: string) => () => at(82, 82, 0.36, noto(name));

/** Rails on their sleepers, for as long as the whole train. */
const rails = (): Svg =>
  solid(
    [
      ...Array.from({ length: 34 }, (_, i) => ({ d: box(14 + i * 47, 10, 24, 34, 5), c: ['#a8724a', '#6c4024', '#341a0c'] })),
      { d: box(0, 8, 1600, 9, 3), c: ['#e8ecf8', '#9aa0b8', '#484c64'] },
      { d: box(0, 32, 1600, 9, 3), c: ['#e8ecf8', '#9aa0b8', '#484c64'] },
    ],
    { line: 4, soft: 2 },
  );

export default [
  {
    machine: 604,
    name: 'Midnight Mail Train',
    level: 22,
    scenery: 'canyon',
    light: 'indigo starlight',
    frame: 'brass',
    symbols: ['locomotive', 'money-bag', 'cowboy-hat-face', 'horse', 'womans-boot'],
    tune: { beatsAMinute: 126, root: 57, scale: 'desert', lead: 'pluck', beat: 'hand', seed: 604 },
    moreSymbols: {
      'wagon-red': wagon(['#ff9a86', '#d8342c', '#7a0c18'], held('coin')),
      'wagon-blue': wagon(['#9ad4ff', '#2478e0', '#0c2c84'], () => label('×', 128, 128, 96)),
      'wagon-purple': wagon(['#e4b0ff', '#9438d8', '#440c7c'], held('money-bag')),
      'wagon-green': wagon(['#b8f49a', '#30a83c', '#0c5420'], held('counterclockwise-arrows-button')),
      key: 'old-key',
    },
    pictures: {
      engine: icon('locomotive', 240),
      rails: drawing(1600, 52, rails, { maxScale: 1 }),
      cactus: icon('cactus', 120),
      box: icon('wrapped-gift', 190),
    },
  },
] satisfies Face[];
