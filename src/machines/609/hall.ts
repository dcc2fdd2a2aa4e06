import { type Cell, keyOf } from '../../machine/answer.ts';
import { range } from '../../runtime/numbers.ts';

/** Reels and card have the same places: reel 7 turns in column 2 of the second row, and a ball that lands there marks place 7. */
export const [columns, rows] = [5, 5];
export const reelIds = range(columns * rows);
export const columnOf = (reelId: number): number => reelId % columns;
export const cellOfReel = (reelId: number): Cell => ({ reel: columnOf(reelId), line: Math.floor(reelId / columns) });
export const reelIdOf = ({ reel, line }: Cell): number => line * columns + reel;
export const keyOfReel = (reelId: number): string => keyOf(cellOfReel(reelId));

export const inactiveReel = 12;
export const inactive = cellOfReel(inactiveReel);

export const [scatter, freeSpace] = [1, 16];
/** One colour for each column. */
export const balls = [11, 12, 13, 14, 15] as const;

/** Column after column, from the top. */
export const reelStopOrder = reelIds.toSorted((a, b) => columnOf(a) - columnOf(b) || a - b);
