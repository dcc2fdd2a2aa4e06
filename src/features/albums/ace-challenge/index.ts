/** Aces count together: so many of them bring spins for the albums' own machine, and coins. */

import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { AceMachine } from '../ace-machine/api.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { AceChallenge, type AceChallengeState } from './api.ts';
import { buildState, reachedMilestones } from './challenge.ts';
import { AceChallengeProgressPopup } from './popups.ts';
import { AceChallengeProgressStorage } from './progress-storage.ts';
import { AceChallengeServer } from './server.ts';

async function getState(host: Host, { albumId }: { albumId: number }): Promise<AceChallengeState | undefined> {
  const config = await host.ask(AceChallengeServer.config, { albumId });
  return config && buildState(config);
}

async function show(host: Host, { albumId, newAces }: { albumId: number; newAces?: number }): Promise<void> {
  const load = async (me: Host) => (await getState(me, { albumId })) ?? 'none';
  const now = await (newAces === undefined ? busy(host, load) : host.attempt(load(host)));
  if (!now || now === 'none') return;
  const shown = host.get(AceChallengeProgressStorage);
  const aces = now.aceCardsCurrentAmount - (newAces ?? 0);
  const before = shown.getProgressViewData({ albumId, aces }) ?? { ...now, aceCardsCurrentAmount: aces };
  shown.addProgress({ albumId, aces: now.aceCardsCurrentAmount }, now);
  const hasReached = reachedMilestones(now.rewards, now.aceCardsCurrentAmount) > reachedMilestones(now.rewards, aces);
  if (newAces !== undefined && !hasReached) return;
  if ((await host.show(AceChallengeProgressPopup, { albumId, before, now })) === 'OPEN_MACHINE')
    await host.ask(AceMachine.open, { albumId });
}

/** Another album, or another round of it, has a challenge of its own. */
const forgetOldOnes = (host: Host) => host.on(GlimCards.currentAlbumChanged, () => host.get(AceChallengeProgressStorage).clear());

export default feature({ always: [answer(AceChallenge, { getState, show }), forgetOldOnes] });
