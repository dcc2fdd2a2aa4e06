import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { orAskAgain } from '../../store/rewards/api.ts';
import { ArenaRewards, ArenaRewardsListModel } from './api.ts';
import { ArenaRewardsServer } from './server.ts';

const log = logger('ArenaRewards', Category.FEATURE);

async function collect(host: Host, rewardIds: readonly string[]): Promise<ArenaRewardsListModel> {
  const ask = () => host.ask(ArenaRewardsServer.collect, { rewardIds: [...rewardIds] });
  const { rewardResults, status, errorCode } = await orAskAgain(host, ask);
  const collected = new ArenaRewardsListModel(rewardResults, status, errorCode);
  log.info(String(collected));
  return collected;
}

export default feature({
  always: [
    answer(ArenaRewards, {
      collect: (host, { rewardId }) => collect(host, [rewardId]),
      getActiveByType: async (host, { types }) => (await host.ask(ArenaRewardsServer.active, { types: [...types] })).rewards,
      batchCollect: (host, { rewardIds }) => collect(host, rewardIds),
    }),
  ],
});
