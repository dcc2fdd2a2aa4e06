import type { Host } from '../../../runtime/host.ts';
import { live, updating } from '../../../runtime/live.ts';
import { skusInBundle } from '../../../store/bundles/api.ts';
import { type EnhancedChest, EnhancerMiniGame } from './api.ts';
import { EnhancerServer, type EnhancerUserState } from './server.ts';

/** Nothing for a player who has no dragon. */
export const enhancerState = live(EnhancerServer.getEnhancedChestUserState, {
  movedByPurchases: true,
  freshUntil: (now) => now?.timeToFreeChest ?? Infinity,
  merge: (older, newer) => newer ?? older,
});

/** Gives nothing where the server hasn't opened it. */
export const activateFreeChest = updating(enhancerState, EnhancerServer.activateFreeChest, (state) => state);

async function stateResult(host: Host, { openedChest, timeToFreeChest }: EnhancerUserState): Promise<EnhancedChest> {
  const rewards = openedChest ? await skusInBundle(host, openedChest.bundleId, 'ENHANCER_MINI_GAME') : [];
  return { grade: openedChest?.grade ?? 0, rewards, freeFrom: timeToFreeChest };
}

/** Tells the rest of the game of every change, as soon as it is known what the chest has brought. */
export function enhancerModelWatcher(host: Host): void {
  host.on(host.get(enhancerState).changed, async (state) => {
    const chest = state && (await host.attempt(stateResult(host, state)));
    if (chest) host.publish(EnhancerMiniGame.stateChanged, chest);
  });
}
