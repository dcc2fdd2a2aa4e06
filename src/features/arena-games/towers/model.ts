import { sum } from '../../../runtime/numbers.ts';
import { type Sku, SkuId } from '../../../store/rewards/api.ts';
import type { TowersCell, TowersCellState, TowersMilestone } from './server.ts';

export const milestoneOf = (milestones: readonly TowersMilestone[], type: TowersMilestone['type']): TowersMilestone | undefined =>
  milestones.find((one) => one.type === type);

const completed = ({ milestoneInfos, milestoneIndex }: TowersMilestone) =>
  milestoneInfos.filter((info) => info.milestoneIndex < milestoneIndex);
export const totalPoints = ({ milestoneInfos }: TowersMilestone): number => sum(milestoneInfos.map(({ targetPoints }) => targetPoints));
export const collectedPoints = (milestone: TowersMilestone): number =>
  sum(completed(milestone).map(({ targetPoints }) => targetPoints)) + milestone.currentPoints;
export const completedMilestonesAmount = (milestone: TowersMilestone): number => completed(milestone).length;
/** Nothing once all are complete. */
export const currentMilestoneReward = ({ milestoneInfos, milestoneIndex }: TowersMilestone): Sku | undefined =>
  milestoneInfos[milestoneIndex]?.rewards[0];

/** The coins of the tutorial stand for its board, the other reward for its milestone. */
export const tutorialBoardReward = (rewards: readonly Sku[]): Sku | undefined => rewards.find(({ skuId }) => skuId === SkuId.COINS);
export const tutorialMilestoneReward = (rewards: readonly Sku[]): Sku | undefined => rewards.find(({ skuId }) => skuId !== SkuId.COINS);

export const isCapturable = ({ state }: Pick<TowersCell, 'state'>): boolean => state !== 'CAPTURED';
export const isFull = (cells: readonly { readonly state: TowersCellState }[]): boolean =>
  cells.length > 0 && cells.every(({ state }) => state !== 'FREE');
