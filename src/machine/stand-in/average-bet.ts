import { sum } from '../../runtime/numbers.ts';
import { economy } from '../../stand-in/economy.ts';

/** For what many spins have brought together: the bet on offer that comes next below their average, or `otherwise`. */
export function averageBet(bets: readonly number[], otherwise: number): number {
  const average = sum(bets) / bets.length;
  return economy.bets.findLast(({ bet }) => bet <= average)?.bet ?? otherwise;
}
