/** What the player has of the chests of a cycle. */

import { wayBetween } from '../../../runtime/numbers.ts';
import { mergeRewards } from '../../../store/rewards/api.ts';
import type { ClanChestCycle, ClanChestsFinish } from '../clans/api.ts';

export type ClanChest = ClanChestCycle['chests'][number];

/** Nothing for who has come to the clan since it was asked for, or has left it. */
export const userIn = ({ users }: ClanChestCycle, userId: string): ClanChestCycle['users'][number] | undefined =>
  users.find((user) => user.userId === userId);

/** The best one that so many points have reached. */
export const getUserCurrentChest = ({ chests }: ClanChestCycle, points: number): ClanChest | undefined =>
  chests.findLast(({ fromUserPoints }) => points >= fromUserPoints);
export const getUserNextChest = ({ chests }: ClanChestCycle, points: number): ClanChest | undefined =>
  chests.find(({ fromUserPoints }) => points < fromUserPoints);
export const isFinalChest = (cycle: ClanChestCycle, points: number): boolean => getUserNextChest(cycle, points) === undefined;

/** The way from the chest before to the next one, from 0 to 1. */
export function wayToNextChest(cycle: ClanChestCycle, points: number): number {
  const next = getUserNextChest(cycle, points);
  return next ? wayBetween(points, getUserCurrentChest(cycle, points)?.fromUserPoints ?? 0, next.fromUserPoints) : 1;
}

/** What a cycle that is over has brought the player: all chests that they have reached and not had early, and the prizes for their place. */
export function finishOf(cycle: ClanChestCycle, userId: string): ClanChestsFinish | undefined {
  const user = userIn(cycle, userId);
  if (!user || !cycle.isClanEligible) return undefined;
  const { points, isLeaderBoardParticipant: isRanked } = user;
  const reached = cycle.redeemOffer === 'BOUGHT' ? [] : cycle.chests.filter(({ fromUserPoints }) => points >= fromUserPoints);
  const leaderRewards = isRanked ? user.rewards : [];
  if (reached.length + leaderRewards.length === 0) return undefined;
  return {
    rewardId: cycle.cycleId,
    assetId: getUserCurrentChest(cycle, points)?.assetId ?? '',
    points,
    place: isRanked ? user.place : 0,
    rewards: mergeRewards(reached.flatMap(({ rewards }) => rewards)),
    leaderRewards,
  };
}
