import type { Multiplier, RankData } from './server.ts';

/** The last status has so many ranks. */
const lastRanks = 10;

/** Ranks stand in groups, each with a name. Nothing for a rank that belongs to none. */
export function getStatusForRank({ uniqueRankStatuses }: Pick<RankData, 'uniqueRankStatuses'>, rank: number): string | undefined {
  const statuses = uniqueRankStatuses.toSorted((a, b) => a.fromRank - b.fromRank);
  return statuses.find(({ fromRank }, i) => fromRank <= rank && rank < (statuses[i + 1]?.fromRank ?? fromRank + lastRanks))?.rankStatus;
}

type Benefits =
  | { readonly state: 'noBenefits' | 'error' | 'locked' }
  /** One that stands alone, or the two that bonuses and purchases have. */
  | { readonly state: 'single' | 'common'; readonly percents: readonly [string, string]; readonly features: readonly [string, string] };

/** What a rank brings, in the player's words. One above all that have multipliers is still to come; a gap among them is a fault. */
export function benefitsOf(
  { allRankMultipliers: all }: Pick<RankData, 'allRankMultipliers'>,
  rank: number,
  say: (feature: string) => string = (feature) => feature,
): Benefits {
  const featuresOf = ({ features }: Multiplier, kind: 'freemium' | 'purchase') => features[kind].map(say).join('\n');
  if (rank === 1) return { state: 'noBenefits' };
  const multipliers = all.find((entry) => entry.rank === rank)?.multipliers;
  if (!multipliers) return { state: all.length > 0 && rank > Math.max(...all.map((entry) => entry.rank)) ? 'locked' : 'error' };
  const percentOf = (one?: Multiplier) => (one ? `${one.multiplierPercent}%` : '');
  const [first] = multipliers;
  if (first && multipliers.length === 1) {
    const kind = first.type === 'FREEMIUM' ? 'freemium' : 'purchase';
    return { state: 'single', percents: [percentOf(first), ''], features: [featuresOf(first, kind), ''] };
  }
  const [free, paid] = (['FREEMIUM', 'PURCHASE'] as const).map((type) => multipliers.find((one) => one.type === type));
  return {
    state: 'common',
    percents: [percentOf(free), percentOf(paid)],
    features: [free ? featuresOf(free, 'freemium') : '', paid ? featuresOf(paid, 'purchase') : ''],
  };
}
