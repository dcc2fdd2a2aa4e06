import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { mallet, run, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const cloths = [
  ['#ffb0c8', '#e8507c', '#981c48'],
  ['#b8e8ff', '#4a9ce0', '#1c4c90'],
  ['#fff0a8', '#f0b030', '#98600c'],
] as const;

/** A square of cloth with dots, sewn on with a white thread. */
const fabric = (colours: readonly string[]): Svg =>
  solid([
    { d: box(16, 16, 224, 224, 26), c: [...colours], soft: 10 },
    ...[76, 128, 180].flatMap((y, i) =>
      (i % 2 ? [76, 180] : [102, 154]).map((x) => ({ d: oval(x, y, 13), c: ['#ffffff', '#ffeede'], high: 0.2, seam: 0 })),
    ),
  ]) +
  `<path d="${box(36, 36, 184, 184, 14)}" fill="none" stroke="#fff" stroke-width="8" stroke-dasharray="20 13" stroke-linecap="round"/>`;

const spool = (): Svg =>
  solid([
    { d: box(60, 60, 136, 140, 10), c: ['#ff9ad0', '#e0409c', '#8c1458'], soft: 12 },
    { d: box(42, 26, 172, 40, 14), c: ['#ffe0b0', '#d89850', '#8c5420'] },
    { d: box(42, 192, 172, 40, 14), c: ['#ffe0b0', '#d89850', '#8c5420'] },
  ]) + each(5, (i) => line(`M64 ${84 + 24 * i}L192 ${76 + 24 * i}`, '#ffd0ec', 5, { opacity: 0.7 }));

/** Full of buttons, and nobody knows what else. */
const tin = (): Svg =>
  solid([
    { d: 'M24 104H232V196Q232 236 128 236Q24 236 24 196z', c: ['#8ae0e8', '#2c98b0', '#0c4c68'], soft: 12 },
    { d: oval(128, 100, 112, 48), c: ['#e8ffff', '#7cc8d8', '#2c7c98'] },
    { d: oval(128, 96, 50, 24), c: ['#ffc0d4', '#e85080', '#981c48'], seam: 4 },
    ...[112, 144].flatMap((x) => [88, 102].map((y) => ({ d: oval(x, y, 5), c: ['#5c0c28', '#5c0c28'], high: 0, seam: 0 }))),
  ]);

export default [
  {
    machine: 439,
    name: 'Pins and Patches',
    level: 49,
    scenery: 'workshop',
    light: 'rose afternoon',
    frame: 'icing',
    symbols: ['yarn', 'safety-pin', 'teddy-bear', 'scissors', 'cat'],
    tune: { beatsAMinute: 117, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 439 },
    moreSymbols: { pin: () => halo(128, 128, 126, '#fff0a0', 0.9) + noto('pushpin'), patch: () => fabric(cloths[0]), spool },
    pictures: {
      tin: symbolDrawing(200, tin),
      ...Object.fromEntries(cloths.map((cloth, i) => [`fabric-${i}`, symbolDrawing(48, () => fabric(cloth))])),
    },
    sounds: {
      landing: effect(0.3, -23, (into) => thump(into, { note: 66, to: 44, length: 0.09 })),
      thread: effect(0.6, -22, (into) => run(into, [78, 82, 85, 90], 0.05, mallet)),
    },
  },
] satisfies Face[];
