/** The set of stickers that can be collected now, and what so many of them are worth. */

import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int, list } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { type CardSet, loadAlbum } from '../glim-cards/api.ts';
import { type ActiveSet, type Milestone, type MilestoneProgress, StickersMilestoneServer, StickersServer } from './server.ts';

const log = logger('StickersChallenge', Category.FEATURE);

const freshMs = 2500;
const activeSet = live(StickersServer.activeSet, { freshUntil: () => clock.now() + freshMs });

/** Nothing for a set without an end. */
const expireTimeOf = ({ finishingTimeTicks, finishTime }: ActiveSet) => finishingTimeTicks || finishTime;

/** The set that runs now. */
export async function runningSet(host: Host): Promise<ActiveSet | undefined> {
  const active = await host.ask(activeSet);
  return active && (expireTimeOf(active) ?? Infinity) > clock.now() ? active : undefined;
}

/** The active set with the player's stickers in it. */
export interface StickerSet {
  readonly active: ActiveSet;
  readonly set: CardSet;
  readonly expireTime: number | undefined;
}
export async function loadActiveSet(host: Host): Promise<StickerSet | undefined> {
  const active = await runningSet(host);
  if (!active) return undefined;
  const set = (await loadAlbum(host, active.albumId, active.iteration)).sets.find(({ id }) => id === active.setId);
  return set && { active, set, expireTime: expireTimeOf(active) };
}

/** By group: the prizes for so many stickers have been shown. Only for servers that don't tell what they have paid. */
const Shown = saved({ 'GlimStickers.ShownPoints': list({ groupId: int, points: int }) });
const rememberedGroups = 3;
export function rememberShown(host: Host, groupId: number, points: number): void {
  const others = host.get(Shown)['GlimStickers.ShownPoints'].filter((group) => group.groupId !== groupId);
  host.get(Shown)['GlimStickers.ShownPoints'] = [...others, { groupId, points }].slice(-rememberedGroups);
}

export interface StickersMilestone extends Milestone {
  readonly isPaid: boolean;
  /** The server has paid by itself: there is nothing to collect. */
  readonly paysItself: boolean;
}
export interface StickersChallenge extends Omit<MilestoneProgress, 'milestones'> {
  readonly milestones: readonly StickersMilestone[];
  readonly isSingleMilestone: boolean;
}
export async function loadChallenge(host: Host, groupId: number): Promise<StickersChallenge> {
  const { milestones, ...progress } = await host.ask(StickersMilestoneServer.progress, { groupId });
  const shown = host.get(Shown)['GlimStickers.ShownPoints'].find((group) => group.groupId === groupId)?.points ?? 0;
  return {
    ...progress,
    isSingleMilestone: milestones.length === 1,
    milestones: milestones.map((one) => ({
      ...one,
      isPaid: one.isPaid ?? one.stickersRequired <= shown,
      paysItself: one.isPaid === undefined,
    })),
  };
}

/** Milestones that so many stickers reach. Those that are paid already bring nothing more. */
export const milestonesReached = ({ milestones }: Pick<StickersChallenge, 'milestones'>, points: number): StickersMilestone[] =>
  milestones.filter(({ stickersRequired, isPaid }) => !isPaid && stickersRequired <= points);
const getRewardsForPoints = (challenge: Pick<StickersChallenge, 'milestones'>, points: number): Sku[] =>
  milestonesReached(challenge, points).flatMap(({ rewards }) => rewards);

export function isMilestoneAchieved(challenge: StickersChallenge, added = 0): boolean {
  if (challenge.isSingleMilestone && challenge.rewardLocked) {
    log.info('Milestone not achieved. Rewards locked for freerider');
    return false;
  }
  return getRewardsForPoints(challenge, challenge.points + added).length > 0;
}
