import type { DashPointsReward, DashPointsState } from '../../../../store/dash-points/api.ts';

const MAX_REWARDS_COUNT = 5;

/** Prizes of a promotion have pictures of their own, the others those of their bundle. */
export const assetKeyOf = ({ isPromo, bundleId }: Pick<DashPointsReward, 'isPromo' | 'bundleId'>): string =>
  isPromo ? `promo_${bundleId}` : bundleId;

/** What the best track would bring at once, the highest milestone first. What has been missed, or has not been loaded, is left out. */
export const offerRewards = <T>(
  { milestones, currentPoints }: Pick<DashPointsState, 'milestones' | 'currentPoints'>,
  loaded: ReadonlyMap<string, T>,
): { index: number; asset: T }[] =>
  milestones
    .filter(({ pointsNeeded }) => pointsNeeded <= currentPoints)
    .flatMap(({ premiumPlusTimeLimitedReward: limited, premiumPlusReward: usual }) => {
      const reward = limited?.isPromo && !limited.isMissed ? limited : usual;
      const asset = reward && loaded.get(assetKeyOf(reward));
      return asset === undefined ? [] : [asset];
    })
    .reverse()
    .slice(0, MAX_REWARDS_COUNT)
    .map((asset, index) => ({ index, asset }));
