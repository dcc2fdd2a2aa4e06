import type { Ask, Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { skusInBundle } from '../../../store/bundles/api.ts';
import { type EnhancedChest, EnhancerMiniGame } from './api.ts';
import { EnhancerServer, type EnhancerUserState } from './server.ts';

/** Nothing for a player who has no dragon. */
export const enhancerState = live(EnhancerServer.getEnhancedChestUserState, {
  movedByPurchases: true,
  freshUntil: (now) => now?.timeToFreeChest ?? Infinity,
  merge: (older, newer) => newer ?? older,
});

/** Opens the free chest, and says whether the server has. What is in it is the player's even if the screen closes meanwhile. */
export const activateFreeChest: Ask<void, boolean> = {
  async ask(host) {
    const answer = await host.get(enhancerState).take(
      (session) => session.ask(EnhancerServer.activateFreeChest),
      (state) => state,
    );
    return answer !== undefined;
  },
};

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
