import { clock } from '../runtime/clock.ts';
import { keeps, type Player } from './player.ts';
import type { Season } from './time.ts';

const waiting = keeps('for the next season', (): Record<string, number> => ({}));

/** What comes for an event in its pause, such as by a payment that a parent has allowed a day later: `keepForNextSeason(player, 'dice', 10)`. */
export function keepForNextSeason(player: Player, what: string, amount: number): void {
  const amounts = waiting(player);
  amounts[what] = (amounts[what] ?? 0) + amount;
}

/** Hands out, once, what has waited for the season that begins. Whoever first comes in the pause has none yet. */
export function keptForSeason(player: Player, what: string, { endsAt }: Season): number {
  const amount = waiting.peek(player)[what] ?? 0;
  if (amount === 0 || clock.now() >= endsAt) return 0;
  delete waiting(player)[what];
  return amount;
}
