import { dynamicAsset } from '../../../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../../../runtime/clock.ts';
import { type Host, perSession } from '../../../../runtime/host.ts';
import { Ended } from '../../../../runtime/life.ts';
import { Observable } from '../../../../runtime/observable.ts';
import {
  type DashPointsMilestone,
  type DashPointsReward,
  type DashPointsState,
  freePrizeOf,
  getMilestonesForType,
  getTimeLimitedRewardForType,
  isCollectAvailable,
  isCompleted,
  isExpired,
  isStarted,
  isTimeLimited,
  ZERO_MILESTONE,
} from '../../../../store/dash-points/api.ts';
import { log } from '../log.ts';

export type PremiumTrack = 'PAID' | 'PAID_PLUS';
/** The better track whose prizes the player looks at. */
export const activeRewardsType = perSession(() => new Observable<PremiumTrack>('PAID'));

/** A column of the bar. */
export interface ScrollItem {
  /** Its points. */
  readonly id: number;
  readonly kind: 'zero' | 'milestone' | 'timeLimited' | 'market';
  readonly milestone: DashPointsMilestone;
  /** The prize of the better track. */
  readonly premium: DashPointsReward | undefined;
  readonly free: DashPointsReward | undefined;
  readonly isSpecial: boolean;
  readonly allMilestonesReached: boolean;
  /** Its column. */
  readonly index: number;
  readonly isBeforeLast: boolean;
  readonly isLast: boolean;
}

export const premiumOf = (milestone: DashPointsMilestone, type: PremiumTrack): DashPointsReward | undefined =>
  type === 'PAID_PLUS' ? milestone.premiumPlusReward : milestone.premiumReward;

/** Where a track has two prizes at one stop, the limited one stands there until it is collected or over. */
function premiumNow(milestone: DashPointsMilestone, type: PremiumTrack): DashPointsReward | undefined {
  const [usual, limited] = [premiumOf(milestone, type), getTimeLimitedRewardForType(milestone, type)];
  if (!limited || limited.isMissed || !isStarted(limited)) return usual;
  const isDone = isCompleted(limited) || (isExpired(limited) && !isCollectAvailable(limited));
  return isDone ? (usual ?? limited) : limited;
}

/**
 * Only what the player can still get, or has got: a limited prize that they have missed leaves no gap, nor does one to come.
 * A free prize beside it keeps its column.
 */
export function scrollItems(pass: DashPointsState, type: PremiumTrack, special: readonly number[]): ScrollItem[] {
  const kept = getMilestonesForType(pass, type).filter(
    (milestone) => !isTimeLimited(milestone) || (premiumNow(milestone, type) ?? freePrizeOf(milestone)) !== undefined,
  );
  const allMilestonesReached = kept.every(({ isReached }) => isReached);
  const hasStart = kept.every(({ pointsNeeded }) => pointsNeeded > 0);
  const items = kept.map((milestone, place): ScrollItem => {
    const premium = premiumNow(milestone, type);
    return {
      id: milestone.pointsNeeded,
      kind: premium && premium === getTimeLimitedRewardForType(milestone, type) ? 'timeLimited' : 'milestone',
      milestone,
      premium,
      free: freePrizeOf(milestone),
      isSpecial: special.includes(milestone.pointsNeeded),
      allMilestonesReached,
      index: hasStart ? place + 1 : place,
      isBeforeLast: place === kept.length - 2,
      isLast: place === kept.length - 1,
    };
  });
  const start = { premium: undefined, free: undefined, isSpecial: false, index: 0, isBeforeLast: false, isLast: false };
  return hasStart ? [{ id: 0, kind: 'zero', milestone: ZERO_MILESTONE, allMilestonesReached, ...start }, ...items] : items;
}

/** When the next limited prize of the track begins or ends, and its columns change. */
export function nextTurn({ milestones }: DashPointsState, type: PremiumTrack): number {
  const limited = milestones.flatMap((milestone) => getTimeLimitedRewardForType(milestone, type) ?? []);
  return Math.min(...limited.flatMap(({ startsAt, endsAt }) => [startsAt, endsAt]).filter((time) => time > clock.now()));
}

/** Where the player looks next: the first prize that waits, or else the one to which the way leads. -1 at its end. */
export function nextPlace(items: readonly ScrollItem[], points: number): number {
  const waiting = items.findIndex(({ premium, free }) => [premium, free].some((one) => one && isCollectAvailable(one)));
  return waiting < 0 ? items.findIndex(({ id }) => id > points) : waiting;
}

/** The shop stands at the end of the way, whatever the season. */
export const marketItem: ScrollItem = {
  id: Infinity,
  kind: 'market',
  milestone: ZERO_MILESTONE,
  premium: undefined,
  free: undefined,
  isSpecial: false,
  allMilestonesReached: false,
  index: -1,
  isBeforeLast: false,
  isLast: false,
};

/** The operators make some milestones stand out. Without them, or if they can't be read, none does. */
export async function loadSpecialMilestones(host: Host, assetId: string): Promise<number[]> {
  try {
    const written = (await host.ask(dynamicAsset(assetId)))?.text('specialRewards');
    if (written) return specialIn(written);
    log.debug(`No special milestones loaded for assetId: ${assetId}.`);
  } catch (error) {
    if (error instanceof Ended) throw error;
    log.error('Failed to load special milestones for DashBar.', error);
  }
  return [];
}
/** Written as "[100,350]". */
export const specialIn = (written: string): number[] =>
  written
    .replace(/[[\]]/g, '')
    .split(',')
    .map((one) => parseInt(one, 10))
    .filter((points) => !Number.isNaN(points));
