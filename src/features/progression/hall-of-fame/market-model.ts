import { Observable } from '../../../runtime/observable.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { MarketReward } from './model.ts';

/** Rewards that the market shows at once, in rows and columns. */
const marketPage = { rows: 2, columns: 4 };

export interface OfferedReward extends MarketReward {
  /** Empty where the inventory no longer knows it. */
  readonly bundle: readonly Sku[];
}

/**
 * What ends first stands first. A long list runs on to the right in two rows, so every other reward stands in the
 * lower one and the first columns hold what is most urgent.
 */
export function organizeRewards(rewards: readonly OfferedReward[]): OfferedReward[] {
  const endOf = ({ expireDateUtc }: OfferedReward) => expireDateUtc || Infinity;
  const sorted = rewards
    .filter(({ bundle }) => bundle.length > 0)
    .sort((a, b) => (endOf(a) === endOf(b) ? a.position - b.position : endOf(a) - endOf(b)));
  if (sorted.length <= marketPage.rows * marketPage.columns) return sorted;
  return [...sorted.filter((_, i) => i % 2 === 0), ...sorted.filter((_, i) => i % 2 === 1)];
}

/** The same rewards in the order of a list that fills column after column. Gaps at the end of a row stay gaps. */
export function inColumns<T>(rewards: readonly T[]): (T | undefined)[] {
  const columns = Math.min(rewards.length, Math.max(marketPage.columns, Math.ceil(rewards.length / marketPage.rows)));
  return Array.from(
    { length: columns * marketPage.rows },
    (_, i) => rewards[(i % marketPage.rows) * columns + Math.floor(i / marketPage.rows)],
  );
}

/** What the way into the market tells. */
export class MarketBalance {
  readonly amount = new Observable(0);
  readonly timeLimitedRewardsAmount = new Observable(0);
}
