import { sum } from '../../runtime/numbers.ts';
import { economy } from '../../stand-in/economy.ts';

/** For what many spins have brought together: the bet on offer that is nearest to their average, or `otherwise`. */
export function averageBet(bets: readonly number[], otherwise: number): number {
  const average = sum(bets) / bets.length;
  const distance = (bet: number) => Math.abs(bet - average);
  return bets.length > 0 ? economy.bets.reduce((best, { bet }) => (distance(bet) < distance(best) ? bet : best), Infinity) : otherwise;
}
