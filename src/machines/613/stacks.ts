import { type Cell, cellOf, type Grid, own, type Spin } from '../../machine/answer.ts';
import type { Marker } from '../../machine/presentation.ts';
import { readable } from '../../machine/wire/forms.ts';
import { range } from '../../runtime/numbers.ts';
import { list, text } from '../../runtime/record.ts';

const [first, last, toReal] = [3, 13, 22];
/** A symbol by itself, and the same one in a stack from the kettles. */
const realIcons: Readonly<Record<number, number>> = Object.fromEntries(range(last - first + 1).map((i) => [first + i, first + i + toReal]));
export const looksLike = Object.fromEntries(Object.entries(realIcons).map(([icon, real]) => [real, Number(icon)]));

const glimStacks = own('glimStacks', list(text));
const stackCells = (spin: Spin): readonly Required<Cell>[] => readable(glimStacks(spin), cellOf);

/** For `stops` and `opening`: the server names the stacks, and sends plain symbols. */
export function withStacks(icons: Grid, spin: Spin, field: number): Grid {
  const stacked = new Set(stackCells(spin).flatMap((cell) => (cell.field === field ? `${cell.reel} ${cell.line}` : [])));
  return icons.map((lines, reel) => lines.map((icon, line) => (stacked.has(`${reel} ${line}`) ? (realIcons[icon] ?? icon) : icon)));
}

/** For `stripsOnAnswer`: gold runs past where a stack will stop. */
export function goldenStrips(strips: Grid, spin: Spin): Grid {
  const reels = new Set(stackCells(spin).map(({ reel }) => reel));
  return strips.map((strip, reel) => (reels.has(reel) ? strip.map((icon) => realIcons[icon] ?? icon) : strip));
}

export const stackFrame: Marker = (icon) =>
  icon in looksLike ? { picture: 'ui/reel-light', at: 'middle', size: { width: 150, height: 138 } } : undefined;
