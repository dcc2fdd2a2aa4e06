import { feature } from '../../../framework/feature.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { FeaturesChanged } from '../../../runtime/server/features.ts';
import { neededSettings } from '../../../runtime/server/game-settings.ts';
import { FeatureStatesBuffer } from './model.ts';
import { FeaturesAvailabilityServer } from './server.ts';

const states = perSession(() => new FeatureStatesBuffer());

/** Only for players whose features come from the new service already. */
async function listen(host: Host): Promise<void> {
  if (!(await host.ask(neededSettings('MIGRATION_FAS', flag)))) return;
  let { featureIds: known } = await host.ask(FeaturesAvailabilityServer.features);
  host.on(FeaturesChanged, (message) => {
    logEvent(host, 'FEATURES_AVAILABILITY_MESSAGE_OCCURRED', { message: JSON.stringify(message) }, { isUrgent: true });
    host.get(states).compare(known, message.featureIds);
    known = message.featureIds;
  });
}

/** Tells what was switched since the player last came to another place. */
const report = (context: string) => (host: Host) => {
  if (!host.get(states).hasUpdates) return;
  const { active, inactive } = host.get(states).flush();
  const fields = { context, active: active.join(','), inactive: inactive.join(',') };
  logEvent(host, 'FEATURES_AVAILABILITY_UPDATED_FEATURES_FLUSHED', fields, { isUrgent: true });
};

export default feature({ always: [listen], lobby: [report('LOBBY')], game: [report('GAME')] });
