import type { Spin } from '../../machine/answer.ts';
import { progressive } from '../../machine/progressive.ts';

export const poolId = 0;
/** The tips that wait for the next free spins, in coins. */
export const prizePoolOf = (spin: Spin): number => progressive(spin, poolId).prizePool;
