import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** Brown, silver and golden fur. */
const furs = [
  ['#f0b878', '#b8702e', '#6a3410'],
  ['#ffffff', '#b8c8dc', '#5c6c88'],
  ['#fff6b0', '#ffc42e', '#b8690a'],
] as const;

/** A bear's head with room for its worth. */
const bear = (fur: (typeof furs)[number]) => (): Svg =>
  solid([
    { d: oval(58, 62, 40), c: fur, round: true, soft: 6 },
    { d: oval(198, 62, 40), c: fur, round: true, soft: 6 },
    { d: oval(58, 64, 19), c: ['#ffd0c0', '#f09a8a', '#b85a50'], high: 0.3, seam: 4 },
    { d: oval(198, 64, 19), c: ['#ffd0c0', '#f09a8a', '#b85a50'], high: 0.3, seam: 4 },
    { d: oval(128, 142, 112, 100), c: fur, round: true, soft: 10 },
    { d: oval(128, 166, 50, 40), c: ['#fff4dc', '#f0d0a0', '#b88850'], round: true, seam: 5 },
    { d: oval(128, 146, 17, 12), c: ['#7a4a5c', '#3a1430', '#1c0628'], seam: 0 },
    { d: oval(92, 92, 11), c: ['#5c3a5c', '#2b0a3d', '#1c0628'], seam: 0 },
    { d: oval(164, 92, 11), c: ['#5c3a5c', '#2b0a3d', '#1c0628'], seam: 0 },
  ]);
const teddy = (glow: string) => (): Svg => halo(128, 128, 128, glow, 0.95) + at(8, 8, 0.94, noto('teddy-bear'));

export default [
  {
    machine: 13626,
    name: 'Prize Shelf Teddy',
    level: 108,
    scenery: 'fair',
    light: 'peach morning',
    frame: 'icing',
    symbols: ['teddy-bear', 'yo-yo', 'duck', 'wrapped-gift', 'candy'],
    tune: { beatsAMinute: 124, root: 62, scale: 'major', lead: 'mallet', beat: 'hand', seed: 13626 },
    moreSymbols: {
      ...Object.fromEntries(furs.map((fur, i) => [`bear-${i + 1}`, bear(fur)])),
      coin: bear(furs[0]),
      'teddy-2': teddy('#e8f4ff'),
      'teddy-3': teddy('#ffd83a'),
    },
  },
] satisfies Face[];
