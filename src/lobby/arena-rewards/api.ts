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
