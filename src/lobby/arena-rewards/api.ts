import { request, topic } from '../../runtime/bus.ts';

/** UNKNOWN is one that a newer server has. */
export type ArenaRewardCollectStatus = 'SUCCESS' | 'PARTIAL_COLLECT' | 'ALREADY_COLLECTED' | 'FAIL' | 'UNKNOWN';

/** What has come of collecting rewards. */
export class ArenaRewardsListModel<Result extends { readonly statusCode: number } = { readonly statusCode: number }> {
  constructor(
    /** A `statusCode` of 0 means collected. */
    readonly rewardResults: readonly Result[] = [],
    readonly status: ArenaRewardCollectStatus = 'ALREADY_COLLECTED',
    readonly errorCode = 0,
  ) {}

  get isSuccess(): boolean {
    return this.collectedRewardModels().length > 0 && (this.status === 'SUCCESS' || this.status === 'PARTIAL_COLLECT');
  }
  collectedRewardModels(): Result[] {
    return this.rewardResults.filter(({ statusCode }) => statusCode === 0);
  }
  failedRewardModels(): Result[] {
    return this.rewardResults.filter(({ statusCode }) => statusCode !== 0);
  }
  toString(): string {
    return `ArenaRewardsList(Rewards: ${this.rewardResults.length}, status: ${this.status}, error code: ${this.errorCode})`;
  }
}

const failed = new ArenaRewardsListModel([], 'FAIL');

/** Rewards that the lobby's features have granted, and that wait on the server. */
export const ArenaRewards = topic('GB.ArenaRewards', {
  collect: request<{ rewardId: string }, ArenaRewardsListModel>('CollectArenaReward', failed),
  batchCollect: request<{ rewardIds: readonly string[] }, ArenaRewardsListModel>('BatchCollectArenaRewards', failed),
});
