/** The party's pass as its screens read it. */

import { clamp } from '../../../../runtime/numbers.ts';
import { type DashPointsMilestone, type DashPointsReward, type DashPointsState, freePrizeOf } from '../../../../store/dash-points/api.ts';

/** What a milestone brings: to everybody, and to those who have bought the pass. */
export interface PassReward {
  readonly premium: boolean;
  /** By which it is collected; the server grants it when it is reached. */
  readonly id: string | undefined;
  readonly prize: DashPointsReward;
}
export interface PassMilestone {
  readonly pointsNeeded: number;
  readonly reward: readonly PassReward[];
}

export interface ProgressInfo {
  readonly milestones: readonly PassMilestone[];
  readonly points: number;
  readonly passPurchased: boolean;
  readonly hasPremiumMilestones: boolean;
  readonly assetId: string;
  /** The milestone that was reached last. */
  readonly previousMilestone: PassMilestone | undefined;
  /** It was reached with the newest points. */
  readonly newMilestoneAchieved: boolean;
  readonly previousMilestoneTargetPoints: number;
  /** Of the milestone to which the player is on the way. */
  readonly currentMilestoneTargetPoints: number;
  /** Where a bar ends that shows the way to it. */
  readonly currentPoints: number;
}

const rewardsAt = (milestone: DashPointsMilestone): PassReward[] =>
  [freePrizeOf(milestone), milestone.premiumReward].flatMap((prize, i) => (prize ? { premium: i === 1, id: prize.rewardId, prize } : []));

/** `before`: the points that the player has seen last. */
export function progressOf(pass: DashPointsState, before = pass.currentPoints): ProgressInfo {
  const { currentPoints: points, assetId, purchasedType } = pass;
  const milestones = pass.milestones.map((one): PassMilestone => ({ pointsNeeded: one.pointsNeeded, reward: rewardsAt(one) }));
  const previousMilestone = milestones.findLast(({ pointsNeeded }) => pointsNeeded <= points);
  const next = milestones.find(({ pointsNeeded }) => pointsNeeded > points) ?? milestones.at(-1);
  const currentMilestoneTargetPoints = next?.pointsNeeded ?? 0;
  return {
    milestones,
    points,
    passPurchased: purchasedType === 'PAID' || purchasedType === 'PAID_PLUS',
    hasPremiumMilestones: milestones.some(({ reward }) => reward.some(({ premium }) => premium)),
    assetId,
    previousMilestone,
    newMilestoneAchieved: previousMilestone !== undefined && previousMilestone.pointsNeeded > before,
    previousMilestoneTargetPoints: previousMilestone?.pointsNeeded ?? 0,
    currentMilestoneTargetPoints,
    currentPoints: Math.min(points, currentMilestoneTargetPoints),
  };
}

/** What everybody gets for it, if it still waits: the player may have taken it on another screen. */
const waitingFree = (milestone: PassMilestone | undefined): PassReward[] =>
  (milestone?.reward ?? []).filter(({ premium, prize }) => !premium && prize.state === 'COLLECT_AVAILABLE');

/** The free prize of the milestone that has just been reached, or with `force` of the last one in any case. */
export const rewardOfPreviousMilestone = (
  { newMilestoneAchieved, previousMilestone }: Pick<ProgressInfo, 'newMilestoneAchieved' | 'previousMilestone'>,
  force = false,
): PassReward[] => (newMilestoneAchieved || force ? waitingFree(previousMilestone) : []);

/** Milestones that the newest points have reached, each with the free prize that waits there. */
export const milestonesReached = ({ milestones, points }: Pick<ProgressInfo, 'milestones' | 'points'>, before: number) =>
  milestones
    .filter(({ pointsNeeded }) => before < pointsNeeded && pointsNeeded <= points)
    .map((milestone, collectingIndex) => ({ collectingIndex, pointsNeeded: milestone.pointsNeeded, rewards: waitingFree(milestone) }));

/** Where the rows are shown. */
export type PassPlacement = 'Panel' | 'Arena';

interface PassRewardItem {
  readonly reward: PassReward;
  /** It belongs to a track that the player has. */
  readonly unlocked: boolean;
  readonly reached: boolean;
}
export interface PassItem {
  readonly id: number;
  readonly free: PassRewardItem | undefined;
  readonly premium: PassRewardItem | undefined;
  /** -1 for the head of the table. */
  readonly index: number;
  readonly reverseIndex: number;
  readonly last: boolean;
  /** The way from the milestone before it: below 0 ahead of it, above 1 behind. */
  readonly progress: number;
  readonly pointsNeeded: number;
  readonly placement: PassPlacement;
}

/** Two milestones at the same points have no way between them. */
const wayTo = (points: number, from: number, to: number) => (to > from ? (points - from) / (to - from) : Number(points >= to));

/** The head of the table, and a row for each milestone. */
export function buildPassItems(
  { milestones, points, passPurchased }: Pick<ProgressInfo, 'milestones' | 'points' | 'passPurchased'>,
  placement: PassPlacement,
): PassItem[] {
  const { length } = milestones;
  const head = {
    id: -1,
    free: undefined,
    premium: undefined,
    index: -1,
    reverseIndex: length + 1,
    last: false,
    progress: 0,
    pointsNeeded: 0,
    placement,
  };
  const rows = milestones.map(({ pointsNeeded, reward }, index): PassItem => {
    const isReached = pointsNeeded <= points;
    const [free, premium] = [false, true].map((isPremium) => reward.find((one) => one.premium === isPremium));
    return {
      id: index,
      free: free && { reward: free, unlocked: true, reached: isReached },
      premium: premium && { reward: premium, unlocked: passPurchased, reached: isReached && passPurchased },
      index,
      reverseIndex: length - index,
      last: index === length - 1,
      progress: wayTo(points, milestones[index - 1]?.pointsNeeded ?? 0, pointsNeeded),
      pointsNeeded,
      placement,
    };
  });
  return [head, ...rows];
}

/** How one part of the way fills. */
interface MilestoneDelta {
  /** Shares from 0 to 1. */
  readonly from: number;
  readonly to: number;
  readonly index: number;
  /** Milliseconds, the start counted from that of the whole animation. */
  readonly duration: number;
  readonly startOffset: number;
}
const MS_EACH = 2000;

/** New points run through one part of the way after the other. */
export function calculateMilestoneDeltas(
  { milestones, points }: Pick<ProgressInfo, 'milestones' | 'points'>,
  before: number,
): MilestoneDelta[] {
  let startOffset = 0;
  return milestones.map(({ pointsNeeded }, index) => {
    const start = milestones[index - 1]?.pointsNeeded ?? 0;
    const [from, to] = [before, points].map((at) => clamp(wayTo(at, start, pointsNeeded), 0, 1)) as [number, number];
    const delta = { from, to, index, duration: MS_EACH * (to - from), startOffset };
    startOffset += delta.duration;
    return delta;
  });
}
