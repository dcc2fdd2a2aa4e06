import { IFeatureProvider } from '../framework/feature.ts';
import { type Host, perSession } from '../runtime/host.ts';
import { provide } from '../runtime/inject.ts';
import type { Of } from '../runtime/record.ts';
import { Features, FeaturesChanged, FeatureServer } from '../runtime/server/features.ts';
import { IGlimmerbayAnalytics } from '../runtime/server.ts';
import { Signal } from '../runtime/signal.ts';

type Profile = Of<typeof Features>;

/** Which features and segments are on for the player. Before the server has told, none is. */
export class Flags implements IFeatureProvider {
  readonly changed = new Signal();
  #profile: Profile = { segmentIds: [], featureIds: [] };

  isFeatureIdEnabled(id: string): boolean {
    return this.#profile.featureIds.includes(id);
  }
  isSegmentIdEnabled(id: number): boolean {
    return this.#profile.segmentIds.includes(id);
  }

  set(profile: Profile): void {
    this.#profile = profile;
    this.changed.emit();
  }
}
export const flags = perSession(() => new Flags());
export const flagsOfSession = provide(IFeatureProvider, (scope) => scope.get(flags));

/** Asks once, and listens from then on. */
export async function loadFlags(session: Host): Promise<void> {
  const known = session.get(flags);
  session.on(FeaturesChanged, (profile) => known.set(profile));
  const profile = await session.ask(FeatureServer.login);
  known.set(profile);
  for (const ids of [profile.segmentIds, profile.featureIds])
    session.get(IGlimmerbayAnalytics).logEvent('AVAILABLE_FEATURES_LOGIN', { funnel: 'loading', features: ids.join(',') });
}
