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

/** For the `handOn` of an event: what is `left` of what was bought or won, and what has waited for this season. In a pause that waits on. */
export function keptForSeason(player: Player, what: string, { endsAt }: Season, left: number): number {
  const waits = clock.now() < endsAt ? (waiting.peek(player)[what] ?? 0) : 0;
  if (waits > 0) delete waiting(player)[what];
  return left + waits;
}
