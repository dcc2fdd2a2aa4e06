import { request, topic } from '../../runtime/bus.ts';

export type ArenaRewardCollectStatus = 'SUCCESS' | 'PARTIAL_COLLECT' | 'ALREADY_COLLECTED' | 'FAIL';
interface Collected {
  readonly status: ArenaRewardCollectStatus;
}

/** Rewards that the lobby's features have granted, and that wait on the server. */
export const ArenaRewards = topic('GB.ArenaRewards', {
  collect: request<{ rewardId: string }, Collected>('CollectArenaReward', { status: 'FAIL' }),
  batchCollect: request<{ rewardIds: readonly string[] }, Collected>('BatchCollectArenaRewards', { status: 'FAIL' }),
});

/** What has come of collecting several rewards at once. */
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
