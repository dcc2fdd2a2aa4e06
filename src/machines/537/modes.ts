import type { Spin } from '../../machine/answer.ts';

export const [wild, scatter] = [1, 13] as const;
/** The wild of each kind of free spins. The one with the secret keeps the usual wild. */
export const wildByMode: Readonly<Record<number, number>> = { 0: 18, 1: 17, 2: 16, 3: 15, 4: 14 };
export const mysteryMode = 5;
export const modes = [0, 1, 2, 3, 4, mysteryMode];

/** Of an egg: so many free spins, each of which may be multiplied by one of three. */
export interface Series {
  readonly freeSpins: number;
  readonly multipliers: readonly [number, number, number];
}
/** All are worth about the same: the fewer spins, the higher they count. */
export const series: readonly Series[] = [
  { freeSpins: 20, multipliers: [1, 2, 3] },
  { freeSpins: 14, multipliers: [1, 3, 5] },
  { freeSpins: 9, multipliers: [2, 4, 8] },
  { freeSpins: 6, multipliers: [4, 6, 10] },
  { freeSpins: 4, multipliers: [5, 10, 15] },
];

/** In free spins wilds wear the feathers of their kind, on the reels and while these spin. */
export const feathers = ({ freeSpins }: Pick<Spin, 'freeSpins'>): Readonly<Record<number, number>> => {
  const own = freeSpins.total > 0 ? wildByMode[freeSpins.mode] : undefined;
  return own === undefined ? {} : { [wild]: own };
};
