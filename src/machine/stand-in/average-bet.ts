import { sum } from '../../runtime/numbers.ts';

/**
 * For what many spins have brought together: their average bet, or `otherwise`. It isn't rounded to a bet on offer: who keeps just
 * above the middle between two would win without end.
 */
export const averageBet = (bets: readonly number[], otherwise: number): number =>
  bets.length > 0 ? Math.round(sum(bets) / bets.length) : otherwise;
