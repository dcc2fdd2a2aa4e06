import { live, updating } from '../../../runtime/live.ts';
import { endsIn, list, must, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

export const LifecycleServer = server('stage_data:feature_lifecycle_service_path', {
  info: get('features/lifecycle', {}, { features: list({ id: must(text), endsAt: endsIn, configId: text }) }),
});

export const seasons = live(LifecycleServer.info);
/** Fails without the server, also where older seasons are known. */
export const updateSeasons = updating(seasons, LifecycleServer.info, (info) => info);

export const LifecycleChanged = message('featureLifecycle.changed', {});
