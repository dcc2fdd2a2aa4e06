import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, type Svg } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';

const marble = ['#ffffff', '#e8dcc8', '#a89478'] as const;
const leaves = ['#d8ec8a', '#7ca83a', '#3c5c1c'] as const;
const fruit = ['#b8a0d8', '#6a4890', '#2c1850'] as const;

/** An olive tree that has grown round a column, so many units high. */
const column = (height: number) => (): Svg =>
  halo(128, 130, 128, '#fff2a0', 0.9) +
  solid([
    { d: box(70, 120, 116, height - 150, 12), c: marble, soft: 10 },
    ...[92, 120, 148].map((x) => ({ d: box(x, 150, 12, height - 210, 6), c: ['#d8c8b0', '#b8a488', '#8a7858'] as const, seam: 0 })),
    { d: box(46, height - 44, 164, 36, 8), c: marble, seam: 6 },
    { d: oval(70, 110, 62, 54), c: leaves, round: true, soft: 8 },
    { d: oval(186, 110, 62, 54), c: leaves, round: true, soft: 8 },
    { d: oval(128, 78, 84, 68), c: leaves, round: true, soft: 8 },
    ...[
      [84, 92],
      [150, 62],
      [186, 116],
      [118, 116],
      [52, 122],
    ].map(([x, y]) => ({ d: oval(x!, y!, 13, 17), c: fruit, round: true as const, seam: 4 })),
  ]) +
  each(Math.max(0, Math.round((height - 300) / 180)), (i) => at(i % 2 ? 128 : 44, 230 + 180 * i, 0.32, noto('herb')));

const faint = (name: string) => (): Svg => group({ opacity: 0.26 }, at(40, 40, 0.69, noto(name)));

export default [
  {
    machine: 480,
    name: 'Olive Grove Columns',
    level: 102,
    scenery: 'ruins',
    light: 'terracotta sunset',
    frame: 'vine',
    symbols: ['olive', 'classical-building', 'goat', 'amphora', 'cheese-wedge'],
    tune: { beatsAMinute: 100, root: 57, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 480 },
    moreSymbols: {
      coin: () => halo(128, 128, 126, '#e8ff9a', 0.8) + coin(128, 136, 110) + at(84, -18, 0.36, noto('olive')),
      suitcase: 'luggage',
      tree: column(256),
      'leaf-1': faint('herb'),
      'leaf-2': faint('olive'),
      'leaf-3': faint('fallen-leaf'),
    },
    tallSymbols: { 4: { 'tall-tree': column(1010) } },
  },
] satisfies Face[];
