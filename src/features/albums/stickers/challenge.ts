/** The set of stickers that can be collected now, and what so many of them are worth. */

import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { type CardSet, loadAlbum } from '../glim-cards/api.ts';
import { type ActiveSet, type Milestone, type MilestoneProgress, StickersMilestoneServer, StickersServer } from './server.ts';

const log = logger('StickersChallenge', Category.FEATURE);

const freshMs = 2500;
const activeSet = live(StickersServer.activeSet, { freshUntil: () => clock.now() + freshMs });

/** The active set with the player's stickers in it. */
export interface StickerSet {
  readonly active: ActiveSet;
  readonly set: CardSet;
}
export async function loadActiveSet(host: Host): Promise<StickerSet | undefined> {
  const active = await host.ask(activeSet);
  if (!active || active.finishTime <= clock.now()) return undefined;
  const set = (await loadAlbum(host, active.albumId, active.iteration)).sets.find(({ id }) => id === active.setId);
  return set && { active, set };
}

export interface StickersChallenge extends MilestoneProgress {
  readonly isSingleMilestone: boolean;
}
export async function loadChallenge(host: Host, { groupId }: ActiveSet): Promise<StickersChallenge> {
  const progress = await host.ask(StickersMilestoneServer.progress, { groupId });
  return { ...progress, isSingleMilestone: progress.milestones.length === 1 };
}

/** Milestones that so many stickers reach. Those that are paid already bring nothing more. */
export const milestonesReached = ({ milestones }: Pick<StickersChallenge, 'milestones'>, points: number): Milestone[] =>
  milestones.filter(({ stickersRequired, isPaid }) => !isPaid && stickersRequired <= points);
export const getRewardsForPoints = (challenge: Pick<StickersChallenge, 'milestones'>, points: number): Sku[] =>
  milestonesReached(challenge, points).flatMap(({ rewards }) => rewards);

export function isMilestoneAchieved(challenge: StickersChallenge, added = 0): boolean {
  if (challenge.isSingleMilestone && challenge.rewardLocked) {
    log.info('Milestone not achieved. Rewards locked for freerider');
    return false;
  }
  return getRewardsForPoints(challenge, challenge.points + added).length > 0;
}
