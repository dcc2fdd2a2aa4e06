/** From which level on features are open: `host.get(unlockFeatures).getUnlockLevel('Clans')`, by their flags. */

import { request, topic } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { wallet } from '../../runtime/wallet.ts';
import { UnlockServer, type UnlockState } from './server.ts';

export const UnlockFeature = topic('UNLOCK_FEATURE', {
  /** Until the open machine closes, the player is told of what their levels open. */
  subscribe: request('CreateUnlockFeatureSubscriptionController'),
  init: request('InitUnlockFeaturesData'),
});

export class UnlockFeatures {
  #states = new Map<string, UnlockState>();

  constructor(private readonly session: Host) {}

  async initUnlockFeaturesData(): Promise<void> {
    const { features } = await this.session.ask(UnlockServer.features);
    this.#states = new Map(features.map((state) => [state.feature, state]));
  }

  /** -1 for a feature that no level holds back. */
  getUnlockLevel(feature: string): number {
    return this.#states.get(feature)?.unlockLevelId ?? -1;
  }
  isUnlocked(feature: string): boolean {
    return this.getUnlockLevel(feature) <= this.session.get(wallet).status.level;
  }

  getUnlockFeatureToShow(level: number): UnlockState | undefined {
    return [...this.#states.values()].find(({ unlockLevelId, isShown }) => !isShown && unlockLevelId <= level);
  }

  updateUnlockFeatureState(feature: string, isShown: boolean): void {
    const state = this.#states.get(feature);
    if (!state) return;
    state.isShown = isShown;
    this.session.start((me) => me.ask(UnlockServer.update, { feature, isShown }));
  }
}
export const unlockFeatures = perSession((session) => new UnlockFeatures(session));
