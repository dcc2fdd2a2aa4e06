/** What may be collected of a challenge, and what is shown of its rewards. */

import { clock } from '../../../runtime/clock.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { getData, type Sku, SkuId } from '../../../store/rewards/api.ts';
import type { ChallengeMidReward, ChallengeReward, ClanChallenge } from './server.ts';

const log = logger('ClanChallengesArena', Category.FEATURE);

export const isRunning = ({ endTimestampUtc }: ClanChallenge): boolean => endTimestampUtc === 0 || endTimestampUtc > clock.now();

const takesPart = ({ userProgress }: ClanChallenge) => userProgress === undefined || userProgress > 0;

type MidRewardState = 'NOT_REACHED' | 'READY_TO_COLLECT' | 'COLLECTED' | 'NO_PART';

export function stateOf(challenge: ClanChallenge, { isCollected, progressPosition }: ChallengeMidReward): MidRewardState {
  if (isCollected) return 'COLLECTED';
  if (challenge.progress < progressPosition) return 'NOT_REACHED';
  return takesPart(challenge) ? 'READY_TO_COLLECT' : 'NO_PART';
}

/** Those that wait, in the order in which the clan has reached them. */
export const readyMidRewards = (challenge: ClanChallenge): ChallengeMidReward[] =>
  challenge.midRewards
    .filter((reward) => stateOf(challenge, reward) === 'READY_TO_COLLECT')
    .sort((a, b) => a.progressPosition - b.progressPosition);

export function isFinalRewardReady(challenge: ClanChallenge): boolean {
  const { progress, goal, isFinalRewardCollected, finalReward } = challenge;
  return finalReward !== undefined && !isFinalRewardCollected && progress >= goal && takesPart(challenge);
}

/** Also when its time is over. */
export const hasPrize = (challenge: ClanChallenge): boolean => readyMidRewards(challenge).length > 0 || isFinalRewardReady(challenge);

/** How far along the bar a reward stands. */
export const placeOnBar = ({ goal }: ClanChallenge, { progressPosition }: ChallengeMidReward, barWidth: number): number =>
  goal > 0 ? (barWidth / goal) * progressPosition : barWidth;

export const SKU_HOLDERS_COUNT = 6;

/** As many as there is room for. */
export function finalSkus(reward: ChallengeReward | undefined): Sku[] {
  const skus = (reward?.bundle ?? []).filter(({ skuId }) => skuId !== '0');
  if (skus.length > SKU_HOLDERS_COUNT)
    log.warn(
      `Can not show all final SKUs, not enough SkuHolders. Received skuImages count = ${skus.length}. But holders amount = ${SKU_HOLDERS_COUNT}`,
    );
  return skus.slice(0, SKU_HOLDERS_COUNT);
}

const coinsIn = (skus: readonly Sku[]) => skus.find(({ skuId }) => skuId === SkuId.COINS);

/** What the final reward will bring; 0 where it has no coins. */
export function getCoinsEstimatedFinalRewardValue(reward: ChallengeReward | undefined): number {
  if (!reward) {
    log.error('Can not get final coins reward value, because ChallengeRewardModel.Empty');
    return 0;
  }
  const coins = coinsIn(reward.bundle);
  if (!coins) {
    log.warn('Can not get final coins reward value, because no coins in reward');
    return 0;
  }
  const amount = getData(coins, 'amount')?.amount;
  if (amount === undefined) log.error('Can not get final coins reward value, because data in sku is not CurrencySkuUnitDataModel');
  return amount ?? 0;
}

/** What it has brought. */
export function collectedCoins(reward: ChallengeReward | undefined): number {
  const coins = coinsIn(reward?.rewardedBundle ?? []);
  const amount = coins && getData(coins, 'amount')?.amount;
  if (amount === undefined)
    log.error('Can not display final coins collected amount, because coinsUnit is null, or coinsUnit.Data is not CurrencySkuUnitDataModel');
  return amount ?? 0;
}
