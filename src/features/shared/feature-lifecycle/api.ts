import { event, request, topic } from '../../../runtime/bus.ts';

export { seasons } from './server.ts';

/** When a season of a feature ends, and by which configuration it runs. */
export interface Season {
  readonly endsAt: number;
  readonly configId: string;
}

export const FeatureLifecycle = topic('GB.FeatureLifecycle', {
  season: request<{ id: string }, Season | undefined>('FeatureSeason', undefined),
  /** Something has begun or ended on the server. */
  changed: event('FeatureLifecycleUpdated'),
});
