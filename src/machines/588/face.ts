import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';

const wafer = (): Svg =>
  solid([{ d: box(2, 2, 92, 44, 12), c: ['#ffe0a0', '#d8964a', '#8a4c1c'], soft: 3 }], { line: 5 }) +
  line('M20 6V42M38 6V42M58 6V42M76 6V42M6 16H90M6 32H90', '#8a4c1c', 2, { opacity: 0.45 });

export default [
  {
    machine: 588,
    name: 'Chocolate Cobbles',
    level: 109,
    scenery: 'candy',
    light: 'caramel evening',
    frame: 'timber',
    symbols: ['chocolate-bar', 'cookie', 'custard', 'peanuts', 'glass-of-milk'],
    tune: { beatsAMinute: 120, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 1588 },
    moreSymbols: { jar: 'honey-pot' },
    pictures: { wafer: drawing(96, 48, wafer) },
  },
] satisfies Face[];
