/** The way through the album: cases that wait at so many cards, and what is in them. */

import { wayAlong } from '../../../runtime/numbers.ts';
import { list } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { checkMilestone, flagsAt, type MilestoneFlags } from '../glim-cards/kit/api.ts';
import type { MilestoneData } from './server.ts';

interface StarterKitReward {
  readonly skuId: string;
  /** Of the packs inside, and what kind of thing each is, in the same order. */
  readonly packageIds: readonly string[];
  readonly innerRewardsSkuIds: readonly string[];
  readonly inner: readonly Sku[];
}
type Flags = MilestoneFlags & { readonly isFinal: boolean };
export interface StarterKitMilestone extends Flags {
  readonly id: number;
  readonly pointsRequired: number;
  readonly assetId: string;
  readonly rewards: readonly StarterKitReward[] | undefined;
}
export interface StarterKitState {
  readonly points: number;
  readonly maxPoints: number;
  readonly assetId: string;
  readonly starterKitMilestones: readonly StarterKitMilestone[];
}

/** Empty for what is no pack. */
export const packageOf = ({ skuData }: Sku): string => String((skuData as { packageId?: string | number }).packageId ?? '');

/** A reward that holds nothing has nothing to show. */
export function buildRewards(rewards: readonly Sku[] | undefined): StarterKitReward[] {
  if (!rewards) throw new TypeError('A milestone of the starter kit needs a list of rewards, which may be empty.');
  return rewards.flatMap(({ skuId, skuData }) => {
    const inner = list(Sku)(skuData['rewards'], `${skuId}.rewards`);
    if (inner.length === 0) return [];
    return { skuId, packageIds: inner.map(packageOf), innerRewardsSkuIds: inner.map((one) => one.skuId), inner };
  });
}

export function buildMilestone(dto: MilestoneData | undefined, id: number, flags: Flags): StarterKitMilestone {
  checkMilestone(dto, id, flags);
  const { points, assetId, rewards } = dto!;
  return { ...flags, id, pointsRequired: points, assetId, rewards: buildRewards(rewards) };
}

/** Of an album without cases: all its cards are the only milestone. */
export function buildDefaultState(points: number, maxPoints: number, assetId: string): StarterKitState {
  const isDone = points === maxPoints;
  const flags = { isAchieved: isDone, isLastAchieved: isDone, isNextToAchieve: !isDone, isFinal: true };
  return {
    points,
    maxPoints,
    assetId,
    starterKitMilestones: [{ ...flags, id: 0, pointsRequired: maxPoints, assetId, rewards: undefined }],
  };
}

export function buildState(
  points: number,
  maxPoints: number,
  assetId: string,
  milestones: readonly MilestoneData[] | undefined,
): StarterKitState {
  if (!milestones?.length) return buildDefaultState(points, maxPoints, assetId);
  const reached = milestones.filter((one) => one.points <= points).length;
  const starterKitMilestones = milestones.map((dto, i) =>
    buildMilestone({ ...dto, rewards: dto.rewards ?? [] }, i, { ...flagsAt(i, reached), isFinal: i === milestones.length - 1 }),
  );
  return { points, maxPoints, assetId, starterKitMilestones };
}

/** -1 for a milestone without a pack. */
export const getPackageId = ({ rewards }: Pick<StarterKitMilestone, 'rewards'>): string =>
  rewards?.find(({ skuId }) => skuId === SkuId.STARTER_KIT)?.packageIds.find(Boolean) ?? '-1';

type Milestones = readonly StarterKitMilestone[];
/** The one that the player has reached last; until then, the first one ahead. */
export const getCurrentMilestone = (milestones: Milestones) =>
  milestones.find(({ isLastAchieved, isNextToAchieve }) => isLastAchieved || isNextToAchieve);
/** From 0 to 1. */
export const progressOf = ({
  points,
  starterKitMilestones: milestones,
}: Pick<StarterKitState, 'points' | 'starterKitMilestones'>): number =>
  wayAlong(points, milestones, ({ pointsRequired }) => pointsRequired);
