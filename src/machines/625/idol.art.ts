import { INK } from '../../../assets/draw/colours.ts';
import { box, oval, poly } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, line, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';

export const jade = ['#9cf0c0', '#20a070', '#0c5444'];

const teeth =
  path(box(68, 212, 68, 20, 8), { fill: '#fff4c8', stroke: INK, 'stroke-width': 5 }) + line('M85 212v20M102 212v20M119 212v20', INK, 4);
/** Wide open: an amount stands in it. */
const mouth = path(box(52, 206, 100, 30, 10), { fill: '#5a1038', stroke: INK, 'stroke-width': 5 });

/** A crowned head, by itself with bared teeth. Its middle is at 102, 160, and it is 120 wide. */
export const idol = (stone: readonly Stop[], ornament: readonly Stop[], bite = teeth): Svg =>
  solid(
    [
      { d: poly([[42, 138], [58, 96], [78, 118], [102, 78], [126, 118], [146, 96], [162, 138]]), c: ornament, soft: 5 }, // prettier-ignore
      { d: box(42, 134, 120, 108, 26), c: stone, seam: 6, soft: 7 },
      { d: poly([[102, 158], [118, 204], [86, 204]]), c: ornament, seam: 5 }, // prettier-ignore
    ],
    { line: 8, drop: false },
  ) +
  path(box(56, 158, 28, 20, 6) + box(120, 158, 28, 20, 6), { fill: '#fff4c8', stroke: INK, 'stroke-width': 5 }) +
  path(oval(72, 168, 6) + oval(132, 168, 6), { fill: INK }) +
  bite;

/** Of the reels, on a field of 256 × 256. */
const symbol = (stone: readonly Stop[], ornament: readonly Stop[]) => () => at(-25, -112, 1.5, idol(stone, ornament, mouth));
export const idols = { 'jade-idol': symbol(jade, METAL), 'gold-idol': symbol(METAL, ['#ff8a9c', '#d81c4c', '#780828']) };
