import { flag, int, list, maybe, num, reader } from '../../../runtime/record.ts';

const FeatureItem = { id: int, featureId: int, selected: flag };

export const readFeatures = reader({
  averageBet: num,
  /** The feature under each item while the player may look at them; after that they change places. */
  availableFeatures: list(int),
  /** By feature: the jackpot, and then multipliers of the bet. */
  currentRewards: list(num),
  featureItems: list(FeatureItem),
  selectedItem: maybe({ id: int, featureId: int }),
  /** Bets that the jackpot has gathered on top. */
  honeypotReward: num,
  totalWin: num,
});
export type Features = ReturnType<typeof readFeatures>;
export type FeatureItem = Features['featureItems'][number];

/** A feature without a reward wins nothing. */
export const wonMultiplier = ({ currentRewards, selectedItem }: Pick<Features, 'currentRewards' | 'selectedItem'>): number =>
  currentRewards[selectedItem?.featureId ?? -1] ?? 0;
