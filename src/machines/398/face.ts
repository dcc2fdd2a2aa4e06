import { GOLD, label } from '../../../assets/draw/letters.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

const iron = 'M36 20H92L84 42C64 84 74 150 128 152C182 150 192 84 172 42L164 20H220L218 46C250 108 214 206 128 208C42 206 6 108 38 46z';
const nails = [
  [54, 76],
  [52, 116],
  [76, 158],
  [180, 158],
  [204, 116],
  [202, 76],
] as const;
const horseshoe = (): Svg =>
  halo(128, 110, 124, '#ffe46a', 0.9) +
  solid([
    { d: iron, c: ['#fff6b8', '#ffc933', '#b86a08'], soft: 9 },
    ...nails.map(([x, y]) => ({ d: oval(x, y, 8, 10), c: ['#8a4c08', '#5a2c04'], high: 0 })),
  ]) +
  label('JACKPOT', 128, 236, 54, { fill: GOLD, max: 240 }) +
  glint(206, 44, 22);
const nugget = (): Svg =>
  solid([
    {
      d: 'M40 150C24 112 54 74 92 68C112 34 166 36 184 74C222 80 240 124 218 160C214 204 156 220 122 200C84 214 46 192 40 150z',
      c: ['#fff6b0', '#ffc42e', '#c0700c'],
      soft: 12,
    },
    { d: 'M84 96C100 80 124 82 132 94C118 104 96 112 84 120z', c: ['#fffde0', '#ffe27a'], high: 0.9 },
    { d: 'M150 132C170 120 194 128 196 144C180 160 156 160 146 152z', c: ['#e8940c', '#b4640a'], high: 0.3 },
  ]) + glint(176, 74, 26);

export default [
  {
    machine: 398,
    name: 'Saddle Creek',
    level: 19,
    scenery: 'canyon',
    light: 'rose dawn',
    frame: 'timber',
    symbols: ['horse-face', 'womans-boot', 'ox', 'carrot', 'star'],
    tune: { beatsAMinute: 110, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 398 },
    moreSymbols: { horseshoe, nugget },
  },
] satisfies Face[];
