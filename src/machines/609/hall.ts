import { type Cell, keyOf } from '../../machine/answer.ts';
import { range } from '../../runtime/numbers.ts';

/** Reels and card have the same places: reel 7 turns in column 2 of the second row, and a ball that lands there marks place 7. */
export const [columns, rows] = [5, 5];
export const reelIds = range(columns * rows);
export const columnOf = (reelId: number, across = columns): number => reelId % across;
export const cellOfReel = (reelId: number, across = columns): Cell => ({
  reel: columnOf(reelId, across),
  line: Math.floor(reelId / across),
});
export const reelIdOf = ({ reel, line }: Cell, across = columns): number => line * across + reel;
export const keyOfReel = (reelId: number): string => keyOf(cellOfReel(reelId));

export const inactiveReel = 12;
export const inactive = cellOfReel(inactiveReel);

export const [scatter, freeSpace] = [1, 16];
/** One colour for each column. */
export const balls = [11, 12, 13, 14, 15] as const;
export const ballIn = (column: number): number => balls[column % balls.length]!;

/** Column after column, from the top. */
export const reelStopOrder = (across: number, down: number): readonly number[] =>
  range(across * down).sort((a, b) => columnOf(a, across) - columnOf(b, across) || a - b);
