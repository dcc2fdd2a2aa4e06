import { withQuery } from '../../../runtime/base/uri.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { DormantProgressDto, RewardsDto } from './server.ts';

export const log = logger('BringBackFriend', Category.FEATURE);

/** How far somebody who has come back is on the way to their reward. */
export interface DormantProgressModel {
  readonly currentProgress: number;
  readonly progressGoal: number;
  readonly rewards: readonly Sku[];
}
export const noProgress: DormantProgressModel = { currentProgress: 0, progressGoal: 0, rewards: [] };

export function buildDormantProgress(dto: DormantProgressDto | undefined): DormantProgressModel {
  if (!dto) {
    log.error('The dormant progress dto is missing');
    return noProgress;
  }
  const { progress, goal, possibleRewards } = dto;
  if (progress < 0 || goal <= 0) {
    log.error(`Dormant progress dto has incorrect values: ${progress} / ${goal}`);
    return noProgress;
  }
  return { currentProgress: progress, progressGoal: goal, rewards: possibleRewards };
}

interface BringBackFriendRewardsModel {
  readonly rewards: readonly Sku[];
}
export const buildRewards = (dto: RewardsDto | undefined): BringBackFriendRewardsModel => ({ rewards: dto?.rewards ?? [] });

export const buildInviteLink = (base: string, inviteCode: string): string => withQuery(base, `invite=${encodeURIComponent(inviteCode)}`);
