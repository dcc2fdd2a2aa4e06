import { clock } from '../runtime/clock.ts';
import { keeps, type Player } from './player.ts';
import type { Season } from './time.ts';

const waiting = keeps('for the next season', (): Record<string, number> => ({}));

/**
 * How much of what has come for an event the player has now: `state.dice += nowOrNextSeason(player, 'dice', state.season, 10)`.
 * In the event's pause it is nothing, as with a payment that a parent has allowed a day later: all of it waits for the next season.
 */
export function nowOrNextSeason(player: Player, what: string, { endsAt }: Season, amount: number): number {
  if (clock.now() < endsAt) return amount;
  const amounts = waiting(player);
  amounts[what] = (amounts[what] ?? 0) + amount;
  return 0;
}

/** Hands out, once, what has waited for the season that begins. Whoever first comes in the pause has none yet. */
export function keptForSeason(player: Player, what: string, { endsAt }: Season): number {
  const amount = waiting.peek(player)[what] ?? 0;
  if (amount === 0 || clock.now() >= endsAt) return 0;
  delete waiting(player)[what];
  return amount;
}
