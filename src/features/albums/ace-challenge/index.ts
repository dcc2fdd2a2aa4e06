/** Aces count together: so many of them bring spins for the albums' own machine, and coins. */

import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { AceMachine } from '../ace-machine/api.ts';
import { activeAlbum, GlimCards, knownAlbums } from '../glim-cards/api.ts';
import { AceChallenge, type AceChallengeState } from './api.ts';
import { celebratedIn, roundOf } from './celebrated.ts';
import { buildState, reachedMilestones } from './challenge.ts';
import { AceChallengeProgressPopup } from './popups.ts';
import { AceChallengeProgressStorage } from './progress-storage.ts';
import { AceChallengeServer } from './server.ts';

async function getState(host: Host, { albumId }: { albumId: number }): Promise<AceChallengeState | undefined> {
  const config = await host.ask(AceChallengeServer.config, { albumId });
  return config && buildState(config);
}

interface Progress {
  readonly now: AceChallengeState;
  readonly round: string;
  /** The first milestone that has been reached and not been celebrated. */
  readonly news: AceChallengeState['rewards'][number] | undefined;
}
async function loadProgress(host: Host, albumId: number): Promise<Progress | 'none'> {
  const [now, round] = await Promise.all([getState(host, { albumId }), roundOf(host, albumId)]);
  if (!now) return 'none';
  return { now, round, news: now.rewards.slice(celebratedIn(host, round), reachedMilestones(now.rewards, now.aceCardsCurrentAmount))[0] };
}

async function show(host: Host, { albumId, newAces }: { albumId: number; newAces?: number }): Promise<void> {
  const load = (me: Host) => loadProgress(me, albumId);
  const progress = await (newAces === undefined ? busy(host, load) : host.attempt(load(host)));
  if (!progress || progress === 'none') return;
  const { now, round, news } = progress;
  const shown = host.get(AceChallengeProgressStorage);
  const aces = Math.min(now.aceCardsCurrentAmount - (newAces ?? 0), news ? news.cards - 1 : Infinity);
  const before = shown.getProgressViewData({ albumId, aces }) ?? { ...now, aceCardsCurrentAmount: aces };
  shown.addProgress({ albumId, aces: now.aceCardsCurrentAmount }, now);
  if (newAces !== undefined && !news) return;
  if ((await host.show(AceChallengeProgressPopup, { albumId, round, before, now })) === 'OPEN_MACHINE')
    await host.ask(AceMachine.open, { albumId });
}

/** Aces that have come beside the reels are celebrated here. */
async function celebrateInLobby(host: Host): Promise<void> {
  const albumId = activeAlbum(await host.ask(knownAlbums))?.id;
  if (albumId === undefined) return;
  const progress = await loadProgress(host, albumId);
  if (progress === 'none' || !progress.news) return;
  await interrupt(host, { rank: 'news' }, (free) => show(free, { albumId, newAces: 0 })); // what has just come goes first
}

/** Another album, or another round of it, has a challenge of its own. */
const forgetOldOnes = (host: Host) => host.on(GlimCards.currentAlbumChanged, () => host.get(AceChallengeProgressStorage).clear());

export default feature({ always: [answer(AceChallenge, { getState, show }), forgetOldOnes], lobby: [celebrateInLobby] });
