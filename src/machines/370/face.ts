import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

const wood = ['#f8c880', '#c07a34', '#7a4018'] as const;
const lid = (): Svg => solid([{ d: box(10, 52, 236, 50, 12), c: ['#ffdc9a', '#d28a3e', '#8a4a1c'], seam: 6 }]);

const crate = (): Svg => solid([0, 1, 2].map((plank) => ({ d: box(26, 92 + plank * 48, 204, 50, 8), c: wood, seam: 6 })));
/** Nobody knows yet what is in it. */
const closedCrate = (): Svg => crate() + lid() + label('?', 128, 176, 104, { max: 110 });
const crownedCheese = (): Svg =>
  halo(128, 110, 124, '#ffe46a', 0.9) +
  at(28, 52, 0.7, noto('cheese-wedge')) +
  at(66, -8, 0.48, noto('crown')) +
  label('JACKPOT', 128, 236, 54, { fill: GOLD, max: 240 });

export default [
  {
    machine: 370,
    name: 'Cheese Raid',
    level: 90,
    scenery: 'mousehole',
    light: 'silver moonlight',
    frame: 'timber',
    symbols: ['mouse-face', 'cheese-wedge', 'cat', 'mouse-trap', 'baguette-bread'],
    tune: { beatsAMinute: 114, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 370 },
    moreSymbols: { crate: closedCrate, 'crowned-cheese': crownedCheese },
    pictures: {
      crate: symbolDrawing(256, crate),
      lid: symbolDrawing(256, lid),
      mouse: icon('mouse', 200),
      peeking: icon('mouse-face', 160),
    },
  },
] satisfies Face[];
