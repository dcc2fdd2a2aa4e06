import { rangeWithout } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';

/** Things lie closed, and the first feature with three open ones wins. */
export interface MatchGame {
  readonly winner: number;
  /** The features in the order in which they come to light: the winner has three of them first. */
  readonly order: readonly number[];
  /** The items in the order in which the player has opened them. */
  readonly opened: number[];
}
const needed = 3;

/** `chances` is a list of the features, `counts` how often each lies on the board. */
export function dealMatch(
  random: Random,
  chances: readonly (readonly [feature: number, chance: number])[],
  counts: readonly number[],
): MatchGame {
  const winner = random.weighted(chances);
  const early = counts.map((count, feature) => (feature === winner ? needed - 1 : random.next(Math.min(count, needed))));
  const spread = (amounts: readonly number[]) => random.shuffle(amounts.flatMap((amount, feature) => Array<number>(amount).fill(feature)));
  const rest = counts.map((count, feature) => count - early[feature]! - Number(feature === winner));
  return { winner, order: [...spread(early), winner, ...spread(rest)], opened: [] };
}

export const isMatched = ({ winner, order, opened }: MatchGame): boolean =>
  order.slice(0, opened.length).filter((feature) => feature === winner).length === needed;

export const closedItems = ({ order, opened }: MatchGame): number[] => rangeWithout(order.length, opened);

/** What was opened, and once the game is over all the rest. */
export function facesOf(game: MatchGame): { readonly id: number; readonly featureId: number; readonly selected: boolean }[] {
  const { opened, order } = game;
  const items = isMatched(game) ? [...opened, ...closedItems(game)] : opened;
  return items.map((id, i) => ({ id, featureId: order[i]!, selected: i < opened.length }));
}
