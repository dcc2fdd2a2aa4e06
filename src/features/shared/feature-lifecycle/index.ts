import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { FeatureLifecycle } from './api.ts';
import { LifecycleChanged, seasons, updateSeasons } from './server.ts';

const log = logger('FeatureLifecycle', Category.FEATURE);

async function refresh(host: Host): Promise<void> {
  try {
    await host.ask(updateSeasons);
    log.info('Feature lifecycle model updated');
  } catch (error) {
    if (!host.ended) log.warn(`Failed to update feature lifecycle model: ${error}`);
  }
}

export default feature({
  always: [
    answer(FeatureLifecycle, { season: async (host, { id }) => (await host.ask(seasons)).features.find((season) => season.id === id) }),
    (host) => host.on(LifecycleChanged, () => host.publish(FeatureLifecycle.changed)),
    (host) => host.on(FeatureLifecycle.changed, () => refresh(host)),
  ],
  lobby: [refresh],
});
