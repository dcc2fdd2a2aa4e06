/** What the player has of the chests of a cycle. */

import { wayBetween } from '../../../runtime/numbers.ts';
import type { ClanChestCycle } from '../clans/api.ts';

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
