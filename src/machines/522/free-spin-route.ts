import { own, type Spin } from '../../machine/answer.ts';
import { num } from '../../runtime/record.ts';

/** By mode: so many times the player's own bet. */
export const betFactors = [1, 2, 3] as const;

export const modeRoute = 'freeSpin/mode';
const modeIn = own('freeSpinMode', { betValue: num });

/** Free spins are played at the bet of their mode. The answer that leads to them brings that bet already. */
export function freeSpinRoute(spin: Spin): Partial<Spin> {
  const { betValue } = modeIn(spin);
  if (!spin.route.next.includes('freeSpin') || !betValue) return {};
  return { bet: betValue, featureBet: betValue, baseBet: (spin.baseBet * betValue) / spin.bet };
}
