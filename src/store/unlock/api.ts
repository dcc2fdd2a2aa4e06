/** From which level on features are open, by their flags. */

import { hasFlag } from '../../framework/feature.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { request, topic } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { mapped, type Watchable } from '../../runtime/observable.ts';
import { flagNamed, type KnownFlag } from '../../runtime/server/flags.ts';
import { Signal } from '../../runtime/signal.ts';
import { wallet } from '../../runtime/wallet.ts';
import { words } from '../../runtime/words.ts';
import { UnlockServer, type UnlockState } from './server.ts';

export const UnlockFeature = topic('UNLOCK_FEATURE', {
  /** Until the open machine closes, the player is told of what their levels open. */
  subscribe: request('CreateUnlockFeatureSubscriptionController'),
  init: request('InitUnlockFeaturesData'),
});

export class UnlockFeatures {
  /** The server has said which levels there are. */
  readonly loaded = new Signal();
  #states = new Map<string, UnlockState>();

  constructor(private readonly session: Host) {}

  async initUnlockFeaturesData(): Promise<void> {
    const { features } = await this.session.ask(UnlockServer.features);
    this.#states = new Map(features.map((state) => [state.feature, state]));
    this.loaded.emit();
  }

  /** -1 for a feature that no level holds back. */
  getUnlockLevel(feature: KnownFlag): number {
    return this.#states.get(String(feature))?.unlockLevelId ?? -1;
  }
  isUnlocked(feature: KnownFlag): boolean {
    return this.getUnlockLevel(feature) <= this.session.get(wallet).status.level;
  }

  /** A feature that is switched off is news when it comes. */
  getUnlockFeatureToShow(level: number): UnlockState | undefined {
    return [...this.#states.values()].find(
      ({ feature, unlockLevelId, isShown }) => !isShown && unlockLevelId <= level && hasFlag(this.session, flagNamed(feature)),
    );
  }

  /** Who has opened a feature by themselves needs no news of it. */
  found(feature: KnownFlag): void {
    if (this.#states.get(String(feature))?.isShown === false) this.updateUnlockFeatureState(String(feature), true);
  }

  updateUnlockFeatureState(feature: string, isShown: boolean): void {
    const state = this.#states.get(feature);
    if (!state) return;
    state.isShown = isShown;
    this.session.start((me) => me.ask(UnlockServer.update, { feature, isShown }));
  }
}
export const unlockFeatures = perSession((session) => new UnlockFeatures(session));

/** Whether the player's level is high enough for a feature: `isUnlocked(host, 'Quest')`. */
export const isUnlocked = (host: Host, flag: KnownFlag): boolean => host.get(unlockFeatures).isUnlocked(flag);

/** The same to be followed: `watchUnlocked(host, 'Quest').watch(host, (isOpen) => …)`. */
export function watchUnlocked(host: Host, flag: KnownFlag): Watchable<boolean> {
  const [purse, features] = [host.get(wallet), host.get(unlockFeatures)];
  const moments: Watchable<unknown> = {
    watch(life, see) {
      for (const moment of [purse.changed, features.loaded]) life.on(moment, see);
      see(undefined);
    },
  };
  return mapped(moments, () => features.isUnlocked(flag));
}

/** "Opens at level 10." */
export const unlockText = (host: Host, flag: KnownFlag): string =>
  words(host, 'unlock_opensAt', host.get(unlockFeatures).getUnlockLevel(flag));

/** Tells whoever comes too early, as from a banner; `title` is the key of the feature's name. */
export const showLocked = (host: Host, flag: KnownFlag, title: string): Promise<unknown> =>
  host.show(GenericPopup, {
    title: words(host, title),
    lines: [unlockText(host, flag)],
    picture: 'ui/lock',
    buttons: [words(host, 'popups_btnName_Ok')],
  });
