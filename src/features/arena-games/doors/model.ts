import type { Size, Vector2D } from '../../../engine/nodes/values.ts';
import type { PickGameBoard, PickResult } from '../../../minigames/pick-games/api.ts';
import { range } from '../../../runtime/numbers.ts';
import { num, or } from '../../../runtime/record.ts';
import { getAdditionalData, type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';

const has = (...ids: readonly string[]) => {
  const wanted = new Set(ids);
  return ({ skuId }: Sku) => wanted.has(skuId);
};
export const isMilestone = has(SkuId.MILESTONE_REWARD);
export const isWheel = has(SkuId.JACKPOT_AND_WHEEL);
export const isWheelMultiplier = has(SkuId.JACKPOT_AND_WHEEL_MULTIPLIER);
export const isUpgrade = has(SkuId.MILESTONE_UPGRADE);

export const hasUpgrade = ({ realPickResult, rewardInfoList }: PickResult): boolean =>
  realPickResult === 'MILESTONE_UPGRADE' || rewardInfoList.some(isUpgrade);

export const multiplierOf = (sku: Sku): number => getAdditionalData(sku, { multiplier: or(num, 1) })?.multiplier ?? 1;

/** The main prize is paid in coins. */
export const paid = (sku: Sku): Sku => (isMilestone(sku) ? skuOf(SkuId.COINS, sku.skuData.amount ?? 0) : sku);

/**
 * What is laid behind the windows of a cabin, one for each window at least; nothing for an empty one. The main prize comes last,
 * and the reward of the whole cycle has a place of its own.
 */
export function updateWindowsRewards<S extends Sku>(
  rewards: readonly S[],
  windows: number,
  board?: Pick<PickGameBoard, 'isLastBoard' | 'cycleReward'>,
): (S | undefined)[] {
  const cycleReward = board?.isLastBoard ? board.cycleReward : undefined;
  const shownElsewhere = rewards.findIndex(({ skuId }) => skuId === cycleReward?.skuId);
  const laid: (S | undefined)[] = rewards.filter((_, i) => i !== shownElsewhere);
  while (laid.length < windows) laid.push(undefined);
  const main = laid.findIndex((sku) => sku && (isMilestone(sku) || isWheel(sku)));
  return main < 0 ? laid : [...laid.filter((_, i) => i !== main), laid[main]];
}

/** What the popup tells of: all that has no show of its own. */
export const updateRewardsPopupRewards = <S extends Sku>(rewards: readonly S[], isLastBoard: boolean): S[] =>
  rewards.filter((sku) => !isUpgrade(sku) && !isWheel(sku) && !isWheelMultiplier(sku) && (isLastBoard || !isMilestone(sku)));

type BoardId = Pick<PickGameBoard, 'pickGameId' | 'currentBoardId'>;
/** The dynamic asset with a board's texts and pictures; `step` -1 is that of the board before. */
export const boardAssetKey = ({ pickGameId, currentBoardId }: BoardId, step = 0): string =>
  `doorsgame_${pickGameId}_board_${currentBoardId + step}`;

/** A board that is read anew leaves the train where it stands. After the last cabin of a row the next row begins. */
export function withCabin(before: PickGameBoard, now: PickGameBoard): PickGameBoard {
  if (before.currentBoardId === now.currentBoardId) return { ...now, currentActiveCabin: before.currentActiveCabin };
  return before.isLastActiveCabinInSubCycle ? { ...now, currentActiveCabin: 0 } : now;
}

/** Where the windows of a cabin stand: two rows in the middle of their holder. Of an odd number the second row is shifted by half a window. */
export function windowPlaces(count: number, holder: Size, { width, height }: Size): Vector2D[] {
  const columns = count / 2;
  const [left, top] = [(holder.width - columns * width) / 2, (holder.height - 2 * height) / 2];
  return range(count).map((i) => ({ x: left + (i % columns) * width, y: top + Math.floor(i / columns) * height }));
}
