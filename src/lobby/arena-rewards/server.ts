import { int, list, must, oneOf, text } from '../../runtime/record.ts';
import { post, server } from '../../runtime/server.ts';

const Collected = {
  rewardResults: list({ rewardId: must(text), statusCode: int }),
  status: oneOf('SUCCESS', 'PARTIAL_COLLECT', 'ALREADY_COLLECTED', 'FAIL'),
  errorCode: int,
};

export const ArenaRewardsServer = server('stage_data:arena_rewards_service_path', {
  // What is collected pays no second time, so a lost answer may be asked for again.
  collect: post('arena-rewards/collect', { rewardIds: list(text) }, Collected, { isRepeatable: true }),
});
