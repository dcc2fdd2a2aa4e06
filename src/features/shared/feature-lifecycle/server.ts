import { live, updating } from '../../../runtime/live.ts';
import { endsIn, list, maybe, must, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

export const LifecycleServer = server('stage_data:feature_lifecycle_service_path', {
  info: get(
    'features/lifecycle',
    {},
    { features: list({ id: must(text), endDate: maybe(endsIn), endsAt: maybe(endsIn), configId: text }) },
  ),
});

/** Servers have two names for the end. A season without one lasts until it leaves the list. */
const seasonsFrom = ({ features }: Awaited<ReturnType<typeof LifecycleServer.info.ask>>) => ({
  features: features.map(({ endDate, endsAt = Infinity, ...season }) => ({ ...season, endsAt: endDate ?? endsAt })),
});
export const seasons = live(
  { ask: async (host) => seasonsFrom(await host.ask(LifecycleServer.info)) },
  { freshUntil: ({ features }) => Math.min(...features.map(({ endsAt }) => endsAt)), isNone: ({ features }) => features.length === 0 },
);
/** Fails without the server, also where older seasons are known. */
export const updateSeasons = updating(seasons, LifecycleServer.info, seasonsFrom);

export const LifecycleChanged = message('featureLifecycle.changed', {});
