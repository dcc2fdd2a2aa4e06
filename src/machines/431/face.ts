import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** It hangs on a vine from the top of its reel to the bottom. */
const longSloth = (): Svg =>
  solid([
    { d: box(6, 6, 244, 814, 40), c: ['#fff3a8', '#ffc02e', '#b86408'], soft: 10 },
    { d: box(24, 24, 208, 778, 28), c: ['#c8f07a', '#4caa3c', '#16602c'], seam: 4 },
    {
      d: 'M120 24C140 130 106 220 128 320S112 560 130 640S118 740 128 802H144C134 740 148 700 146 640S128 430 144 320S156 130 136 24z',
      c: ['#8ad04a', '#2c8a34', '#0c4a20'],
    },
  ]) +
  at(40, 52, 0.36, noto('hibiscus')) +
  at(124, 118, 0.36, noto('herb')) +
  halo(128, 370, 150, '#fffbd0', 0.9) +
  at(8, 240, 0.94, noto('sloth')) +
  label('WILD', 128, 556, 100, { fill: GOLD, max: 216 }) +
  at(44, 612, 0.36, noto('herb')) +
  at(118, 676, 0.42, noto('hibiscus'));

export default [
  {
    machine: 431,
    name: 'Lazy Branch',
    level: 56,
    scenery: 'jungle',
    light: 'peach haze',
    frame: 'vine',
    symbols: ['sloth', 'monarch-butterfly', 'avocado', 'hibiscus', 'bug'],
    tune: { beatsAMinute: 101, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 431 },
    moreSymbols: { coconut: 'coconut', paw: 'paw-prints' },
    tallSymbols: { 3: { 'long-sloth': longSloth } },
  },
] satisfies Face[];
