import type { Kind } from '../../machine/answer.ts';

/** Each kind of spin has reels of its own. */
export const engines = { regular: 0, respins: 1, freeSpins: 2, freeSpinRespins: 3 } as const;

/** Nobody leaves the reels on which they are for a bonus game. */
export function engineFor(next: Kind, isInFreeSpins: boolean): number | undefined {
  if (next === 'respin') return isInFreeSpins ? engines.freeSpinRespins : engines.respins;
  if (next === 'freeSpin') return engines.freeSpins;
  return next === 'spin' ? engines.regular : undefined;
}
