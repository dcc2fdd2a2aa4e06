import { request, topic } from '../../runtime/bus.ts';
import type { Sku } from '../../store/rewards/api.ts';

/** UNKNOWN is one that a newer server has. */
export type ArenaRewardCollectStatus = 'SUCCESS' | 'PARTIAL_COLLECT' | 'ALREADY_COLLECTED' | 'FAIL' | 'UNKNOWN';

/** One item of a reward. Not every server says what it was. */
export interface ArenaRewardResult {
  /** 0 means collected. */
  readonly statusCode: number;
  readonly skuId?: string;
  readonly subSkuId?: string;
  /** The item's data as the player has got it. */
  readonly collectResult?: unknown;
}

/** What has come of collecting rewards. */
export class ArenaRewardsListModel<Result extends { readonly statusCode: number } = ArenaRewardResult> {
  constructor(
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

/** One that is granted and not collected yet. */
export interface ArenaReward {
  readonly rewardId: string;
  /** Of which feature, and for what. */
  readonly type: string;
  /** Empty where the server leaves it to the feature to know them. */
  readonly rewards: readonly Sku[];
}

/** Rewards that the lobby's features have granted, and that wait on the server. */
export const ArenaRewards = topic('GB.ArenaRewards', {
  collect: request<{ rewardId: string }, ArenaRewardsListModel>('CollectArenaReward', failed),
  /** Those that wait for the player; nothing when the server doesn't tell. */
  getActiveByType: request<{ types: readonly string[] }, readonly ArenaReward[] | undefined>('GetActiveArenaRewards'),
  batchCollect: request<{ rewardIds: readonly string[] }, ArenaRewardsListModel>('BatchCollectArenaRewards', failed),
});
