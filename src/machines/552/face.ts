import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Stop, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';
import { crash, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

type Tones = readonly [Stop, Stop, Stop];
const iron: Tones = ['#a8b0c8', '#4c5470', '#161828'];
const brass: Tones = ['#fff0a0', '#eba42c', '#8a4408'];
const wood: Tones = ['#d89c5c', '#8a4c20', '#3c1808'];

const wheel = (x: number, r: number) => [
  { d: oval(x, 196, r), c: wood, round: true, seam: 6 } as const,
  { d: oval(x, 196, r * 0.36), c: brass, round: true, seam: 4 } as const,
];
/** It points up at the reels on its left. */
const cannon = (): Svg =>
  solid([
    { d: 'M58 170H226L214 204H70z', c: wood },
    { d: 'M22 78L46 40Q54 34 66 42L218 118Q240 134 226 164Q208 186 182 174L40 106Q24 98 22 78z', c: iron, soft: 12, seam: 6 },
    { d: 'M18 82L44 34Q58 26 68 40L40 104Q22 102 18 82z', c: brass, seam: 6 },
    { d: 'M120 74L138 83L112 140L94 131z', c: brass, seam: 5 },
    { d: oval(232, 150, 13), c: brass, round: true, seam: 5 },
    ...wheel(92, 42),
    ...wheel(196, 34),
  ]);

const cannonBall = (tones: Tones, mark: Svg) => (): Svg =>
  solid([{ d: oval(128, 128, 108), c: tones, round: true, soft: 14, gloss: [oval(92, 70, 40, 22)] }]) + mark;
const plainBall = cannonBall(iron, '');
/** Its number is written on it by the game. */
const multiplierBall = cannonBall(['#ffb0a0', '#e03434', '#5c0818'], '');
const wildBall = cannonBall(
  ['#d8b0ff', '#8a3cdc', '#300c6c'],
  path(star(128, 132, 5, 74, 34), { fill: '#ffe46a', stroke: '#2b0a3d', 'stroke-width': 8 }),
);
const bombBall = (): Svg => noto('bomb');

const keg = (): Svg =>
  turn(
    -8,
    128,
    128,
    solid([
      { d: 'M66 30H190Q222 128 190 226H66Q34 128 66 30z', c: wood, soft: 10 },
      ...[52, 178].map((y) => ({ d: box(46, y, 164, 24, 8), c: iron, seam: 5 })),
      { d: oval(128, 128, 50), c: ['#fff4d0', '#f0c880', '#a8703c'], round: true, seam: 5 },
    ]) +
      each(3, (i) => path(`M${90 + 38 * i} 82V92M${90 + 38 * i} 164v10`, { stroke: '#3c1808', 'stroke-width': 5 })) +
      label('+1', 128, 154, 72),
  );

export default [
  {
    machine: 552,
    name: 'Cannon Quay',
    level: 86,
    scenery: 'harbour',
    light: 'smoky red sunset',
    frame: 'brass',
    symbols: ['bomb', 'own:parrot', 'crossed-swords', 'skull-and-crossbones', 'treasure-chest'],
    tune: { beatsAMinute: 122, root: 55, scale: 'minor', lead: 'reed', beat: 'hand', seed: 552 },
    moreSymbols: { keg },
    pictures: {
      blast: icon('collision', 190),
      cannon: symbolDrawing(170, cannon),
      'ball-plain': symbolDrawing(90, plainBall),
      'ball-multiplier': symbolDrawing(90, multiplierBall),
      'ball-wild': symbolDrawing(90, wildBall),
      'ball-bomb': symbolDrawing(90, bombBall),
    },
    sounds: {
      shot: effect(1.1, -15, (into) => {
        thump(into, { note: 46, to: 22, length: 0.5, level: 1 });
        crash(into, { level: 0.5 });
      }),
    },
  },
] satisfies Face[];
