/*
 * Keeps the player's features and segments for one session and hands them to whoever asks through
 * `IFeatureProvider`. `loadFlags` fills them from the login's answer; later messages replace the
 * profile, while merging and activating build on it. These changes go through `set`, which swaps
 * the whole profile and then tells the listeners.
 */
import { IFeatureProvider, Modules } from '../framework/feature.ts';
import { EventContexts } from '../runtime/analytics/contexts.ts';
import { answer } from '../runtime/bus.ts';
import { clock } from '../runtime/clock.ts';
import { type Host, perSession } from '../runtime/host.ts';
import { provide } from '../runtime/inject.ts';
import { Category, logger } from '../runtime/log.ts';
import { logEvent } from '../runtime/server.ts';
import { FeaturesChanged, FeatureServer, type SegmentationProfile } from '../runtime/server/features.ts';
import type { FeatureId, Segment } from '../runtime/server/flags.ts';
import { ClockMoved } from '../runtime/server/time.ts';
import { Signal } from '../runtime/signal.ts';

const log = logger('GameFeatures', Category.APPLICATION | Category.FEATURE | Category.API);

/** Which features and segments are on for the player. Before the server has told, none is. */
export class Flags implements IFeatureProvider {
  readonly changed = new Signal();
  /**
   * Replaced as a whole and not changed in place: `loadFlags` compares the object itself to see
   * whether something has come in between.
   */
  #profile: SegmentationProfile = { segmentIds: [], featureIds: [] };

  get currentProfile(): SegmentationProfile {
    return this.#profile;
  }
  isFeatureIdEnabled(id: FeatureId): boolean {
    return this.#profile.featureIds.includes(id);
  }
  isSegmentIdEnabled(id: Segment): boolean {
    return this.#profile.segmentIds.includes(id);
  }

  /**
   * The profile is swapped before the signal, so a listener that reads it back finds the new one.
   * The signal goes out even if the content is the same.
   */
  set(profile: SegmentationProfile): void {
    this.#profile = profile;
    this.changed.emit();
  }

  /** Switches single features. One that is in both lists is off. */
  merge(add: readonly string[], remove: readonly string[]): void {
    // A `Set` keeps the place of the first occurrence, so known features stay in front. Removing
    // comes last and therefore wins.
    const featureIds = [...new Set([...this.#profile.featureIds, ...add])].filter((id) => !remove.includes(id));
    this.set({ ...this.#profile, featureIds });
  }

  /**
   * Only adds: what is on stays on, and duplicates fall away.
   */
  add({ segmentIds, featureIds }: SegmentationProfile): void {
    const { segmentIds: segments, featureIds: features } = this.#profile;
    this.set({ segmentIds: [...new Set([...segments, ...segmentIds])], featureIds: [...new Set([...features, ...featureIds])] });
  }
}
export const flags = perSession(() => new Flags());
export const flagsOfSession = provide(IFeatureProvider, (scope) => scope.get(flags));

/** Asks once, and listens from then on. */
export async function loadFlags(session: Host): Promise<void> {
  log.debug('Get list of features');
  const known = session.get(flags);
  const before = known.currentProfile;
  const coming = session.ask(FeatureServer.login); // before the first listener, for whom a connection is opened
  session.on(FeaturesChanged, (profile) => known.set(profile));
  answer(Modules, {
    merge: (_, { add, remove }) => known.merge(add, remove),
    async activate(host, wanted) {
      // Both kinds come in one list and are told apart by type: numbers are segments, strings are
      // features.
      const asked = {
        segmentIds: wanted.filter((flag) => typeof flag === 'number'),
        featureIds: wanted.filter((flag) => typeof flag === 'string'),
      };
      // The server's answer counts, not the wish. If the request fails, the profile stays as it
      // is.
      known.add(await host.ask(FeatureServer.enabled, asked));
    },
  })(session);
  session.on(ClockMoved, ({ now }) => clock.set(now));
  // The listeners are in place by now, so a change during this wait is not lost.
  const profile = await coming;
  if (known.currentProfile === before) known.set(profile); // a message that has overtaken the answer is newer
  const funnel = session.scope.find(EventContexts)?.funnel('loading');
  // Logs what the login has answered, even where a newer message has taken its place.
  for (const ids of [profile.segmentIds, profile.featureIds])
    logEvent(session, 'AVAILABLE_FEATURES_LOGIN', { ...funnel, features: ids.join(',') });
}
