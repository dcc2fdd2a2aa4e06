import { clock } from '../runtime/clock.ts';
import { keeps, type Part, type Player } from './player.ts';
import type { Season } from './time.ts';

type Amounts = Record<string, number>;
const waiting = keeps('come in a pause', (): Amounts => ({}));
/** In older saves, what was left of the season before is among it. */
const waitingWithLeft = keeps('for the next season', (): Amounts => ({}));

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

function take(player: Player, from: Part<Amounts>, what: string): number {
  const amount = from.peek(player)[what] ?? 0;
  if (amount > 0) delete from(player)[what];
  return amount;
}

/** For the `handOn` of an event: what is `left` of what was bought or won, and what has waited for this season. In a pause that waits on. */
export function keptForSeason(player: Player, what: string, { endsAt }: Season, left: number): number {
  if (clock.now() >= endsAt) return left;
  return (take(player, waitingWithLeft, what) || left) + take(player, waiting, what);
}
