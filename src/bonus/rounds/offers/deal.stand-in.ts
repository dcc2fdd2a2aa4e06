import { range, rangeWithout, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { decline, multipliers, picksInRound, take, things } from './deal.ts';

export interface Table {
  /** By thing, the place of its multiplier. */
  readonly hidden: readonly number[];
  /** Opened by the player, in this order; the first is the one that they keep. */
  readonly picked: number[];
  /** Offers that were turned down. */
  declined: number;
  /** How it has ended: with the offer, or with the player's own thing or the other one. */
  ending?: 'offer' | 'keep' | 'trade';
}
export const dealTable = (random: Random): Table => ({ hidden: random.shuffle(range(things)), picked: [], declined: 0 });

/** For less than what is left is worth on average, and less so in the end. */
const fair = [0.65, 0.8, 0.9];
const rounds = picksInRound.length;

/** From 0. */
export const roundOf = ({ declined }: Table): number => Math.min(declined, rounds - 1);
const openedBefore = (round: number) => sum(picksInRound.slice(0, round));
export const openedIn = (table: Table): number[] => table.picked.slice(1 + openedBefore(roundOf(table)));
export const picksLeft = (table: Table): number =>
  table.picked.length ? picksInRound[roundOf(table)]! - openedIn(table).length : picksInRound[0]!;
export const isOffered = (table: Table): boolean => table.picked.length > 0 && picksLeft(table) === 0 && !table.ending;
export const isLastOffer = (table: Table): boolean => isOffered(table) && table.declined === rounds - 1;
const closedOn = ({ picked }: Table): number[] => rangeWithout(things, picked);
export const worth = ({ hidden }: Table, thing: number): number => multipliers[hidden[thing]!]!;

/** In multipliers. */
export function offerOf(table: Table): number {
  const left = [...closedOn(table), table.picked[0]!];
  return Math.max(1, Math.round((sum(left.map((thing) => worth(table, thing))) / left.length) * (fair[roundOf(table)] ?? 1)));
}
export const otherOf = (table: Table): number => closedOn(table)[0] ?? -1;
export const wonAt = (table: Table): number => {
  if (table.ending === 'offer') return offerOf(table);
  return table.ending ? worth(table, table.ending === 'keep' ? table.picked[0]! : otherOf(table)) : 0;
};

export const choicesAt = (table: Table): number[] => (isOffered(table) ? [take, decline] : closedOn(table));
export function choose(table: Table, choice: number): void {
  if (choice < things) table.picked.push(choice);
  else if (isLastOffer(table)) table.ending = choice === take ? 'keep' : 'trade';
  else if (choice === take) table.ending = 'offer';
  else table.declined++;
}
