import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

type Tones = readonly [string, string, string];
const stem: Tones = ['#b8d060', '#5c8a28', '#2c4a14'];
/** By what they are worth, in bets. */
const skins: Readonly<Record<number, Tones>> = {
  1: ['#ffd08a', '#f08a1c', '#9c4408'],
  2: ['#d8f08a', '#84b428', '#3c6410'],
  3: ['#ffa07a', '#e0481c', '#841c08'],
  5: ['#a8c8f0', '#5878c8', '#28347c'],
  10: ['#e8b0f0', '#a048c8', '#501c78'],
};
const candlelight: Tones = ['#fffbd0', '#ffd83a', '#f09010'];

/** Three ribs and a stem. With a candle in it, light falls out of the middle one. */
const pumpkin = (skin: Tones, isLit: boolean) => (): Svg =>
  (isLit ? halo(128, 140, 128, '#ffe46a', 0.95) : '') +
  solid([
    { d: 'M116 62C112 40 122 22 146 14L158 34C142 40 140 50 142 64z', c: stem, soft: 4 },
    { d: oval(76, 148, 62, 78), c: skin, round: true, soft: 8 },
    { d: oval(180, 148, 62, 78), c: skin, round: true, soft: 8 },
    { d: oval(128, 148, 70, 86), c: isLit ? candlelight : skin, round: true, soft: 8, seam: 6 },
  ]);

export default [
  {
    machine: 492,
    name: 'Pumpkin Porch',
    level: 52,
    scenery: 'manor',
    light: 'orange dusk',
    frame: 'vine',
    symbols: ['jack-o-lantern', 'candy', 'bat', 'broom', 'black-bird'],
    tune: { beatsAMinute: 112, root: 55, scale: 'minor', lead: 'pluck', beat: 'hand', seed: 492 },
    moreSymbols: {
      ...Object.fromEntries(
        Object.entries(skins).flatMap(([bets, skin]) => [
          [`pumpkin-${bets}`, pumpkin(skin, false)],
          [`pumpkin-${bets}-lit`, pumpkin(skin, true)],
        ]),
      ),
      coin: pumpkin(skins[1]!, true),
      'little-bat': () => noto('bat'),
      lollipop: () => halo(128, 128, 120, '#ff9ad8', 0.7) + at(14, 14, 0.89, noto('lollipop')),
      sweet: () => halo(128, 128, 120, '#9af0ff', 0.7) + at(14, 14, 0.89, noto('chocolate-bar')),
    },
  },
] satisfies Face[];
