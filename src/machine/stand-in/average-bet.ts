import { sum } from '../../runtime/numbers.ts';

/**
 * For what many spins have brought together: their average bet, or `otherwise`. It isn't rounded to a bet on offer: who keeps just
 * above the middle between two would win without end.
 */
export const averageBet = (bets: readonly number[], otherwise: number): number => averageOfSum(sum(bets), bets.length, otherwise);
/** The same where only the sum of the bets is kept, and how many there were. */
export const averageOfSum = (bets: number, count: number, otherwise: number): number => (count > 0 ? Math.round(bets / count) : otherwise);
