import { anything, type Field, int, list, must, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';
import type { ArenaRewardCollectStatus } from './api.ts';

const statuses = ['SUCCESS', 'PARTIAL_COLLECT', 'ALREADY_COLLECTED', 'FAIL'] as const;
/** An unknown one must not hide that rewards have been collected. */
const status: Field<ArenaRewardCollectStatus> = (raw) =>
  raw === undefined || raw === null ? 'ALREADY_COLLECTED' : (statuses.find((name) => name === raw) ?? 'UNKNOWN');

const Collected = {
  rewardResults: list({ rewardId: text, statusCode: int, skuId: text, subSkuId: text, collectResult: anything }),
  status,
  errorCode: int,
};

export const ArenaRewardsServer = server('stage_data:arena_rewards_service_path', {
  active: get('arena-rewards/active', { types: list(text) }, { rewards: list({ rewardId: must(text), type: text, rewards: list(Sku) }) }),
  // What is collected pays no second time, so a lost answer may be asked for again.
  collect: post('arena-rewards/collect', { rewardIds: list(text) }, Collected, { hasGuid: true }),
});
