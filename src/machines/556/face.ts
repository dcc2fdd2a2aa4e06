import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, type Stop, type Svg, turn } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { rowStep, tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { icon } from '../../../assets/package.ts';

/** A jar of jelly, as high as its heap, with the sweets tumbling in it. */
const heap = (rows: number, jelly: readonly Stop[], sweet: () => Svg) => (): Svg => {
  const height = tallHeight(rows);
  const bumps = each(3 * rows, (i) =>
    solid([{ d: oval(i % 2 ? 226 : 30, 60 + (i * (height - 100)) / (3 * rows - 1), 26), c: jelly, round: true }], { line: 8, drop: false }),
  );
  return (
    bumps +
    solid([{ d: box(18, 8, 220, height - 16, 84), c: jelly, soft: 12 }], { line: 12 }) +
    halo(128, height / 2, 110, '#ffffff', 0.45, height / 2) +
    each(rows, (i) => at(i % 2 ? 18 : 6, 4 + rowStep * i, 0.92, turn(i % 2 ? 14 : -12, 128, 128, sweet())))
  );
};

export default [
  {
    machine: 556,
    name: 'Gumdrop Heaps',
    level: 87,
    scenery: 'candy',
    light: 'grape twilight',
    frame: 'neon',
    symbols: ['own:gummy', 'candy', 'lollipop', 'dango', 'own:cherry'],
    tune: { beatsAMinute: 96, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 556 },
    tallSymbols: {
      2: { 'heap-4': heap(2, ['#e8d0ff', '#a868f0', '#5c24a8'], () => noto('lollipop')) },
      3: {
        'heap-2': heap(3, ['#fff8b0', '#ffc838', '#d8780a'], symbols.gummy),
        'heap-3': heap(3, ['#c8fbff', '#48c8f0', '#1468b8'], () => noto('candy')),
      },
    },
    pictures: { sun: icon('sun-with-face', 210), moon: icon('last-quarter-moon-face', 210) },
  },
] satisfies Face[];
