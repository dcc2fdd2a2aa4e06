/** A pass: milestones along a way of points, with prizes for everybody and better ones for those who have bought a track. */

import { clock } from '../../runtime/clock.ts';
import { every, type Field, flag, int, maybe, moment, must, type Of, oneOf, record, text, wholeNumber } from '../../runtime/record.ts';

const rewardsTypes = ['FREE', 'PAID', 'PAID_PLUS', 'PROGRESSIVE'] as const;
/** A track of prizes. Those of `PROGRESSIVE` belong to the way itself, whatever the player has bought. */
export type DashPointsRewardsType = (typeof rewardsTypes)[number];
const isRewardsType = (type: string): type is DashPointsRewardsType => rewardsTypes.includes(type as DashPointsRewardsType);

const rewardStates = ['UNKNOWN', 'LOCKED', 'NOT_REACHED', 'COLLECT_AVAILABLE', 'COLLECTED'] as const;
/** In the order in which a prize lives through them. `UNKNOWN` is one that a newer server has. */
export type DashPointsRewardState = (typeof rewardStates)[number];

/** A moment of the server's clock, which may be missing. */
const end: Field<number> = (raw, at) => moment(raw, at) || Infinity;

const Entry = record(
  {
    points: wholeNumber,
    /** A track, or another kind of stop that brings nothing. */
    type: text,
    bundle: text,
    state: maybe(oneOf(...rewardStates)),
    isPromo: flag,
    startsAt: moment,
    /** With an end the prize is time-limited. */
    endsAt: end,
    /** Its time was over before the player got there. */
    isMissed: flag,
    assetId: text,
    /** Of one that has been granted and waits among the arena rewards, which pay it. */
    rewardId: text,
  },
  [({ type, bundle }) => !isRewardsType(type) || bundle !== '', 'an entry with the bundle of its prize'],
);
type Entry = Of<typeof Entry>;

/** The pass as the server tells it. A record that makes no sense in one place is refused whole. */
export const DashPointsStateRecord = record(
  {
    /** Counts up, where the server names it. */
    seasonId: maybe(int),
    /** A moment, not the time left: a message may have waited. */
    endsAt: end,
    points: wholeNumber,
    assetId: text,
    purchasedType: oneOf(...rewardsTypes),
    milestones: every(must(Entry)),
  },
  [({ assetId }) => assetId !== '', 'a pass with its asset'],
);

export interface DashPointsReward {
  readonly bundleId: string;
  readonly state: DashPointsRewardState;
  /** Its icon is looked up by a key of the promotion, not by the bundle. */
  readonly isPromo: boolean;
  readonly startsAt: number;
  readonly endsAt: number;
  readonly isMissed: boolean;
  /** Collect it through the arena rewards. */
  readonly rewardId?: string;
}

const slots = [
  'freeReward',
  'premiumReward',
  'premiumPlusReward',
  'premiumTimeLimitedReward',
  'premiumPlusTimeLimitedReward',
  'checkpointReward',
  'extraFreeReward',
] as const;
type Slot = (typeof slots)[number];

export interface DashPointsMilestone extends Readonly<Partial<Record<Slot, DashPointsReward>>> {
  /** From 0. */
  readonly milestoneIndex: number;
  readonly pointsNeeded: number;
  readonly isReached: boolean;
  readonly assetId: string;
}
/** Where the way begins. */
export const ZERO_MILESTONE: DashPointsMilestone = { milestoneIndex: -1, pointsNeeded: 0, isReached: true, assetId: '' };

export interface DashPointsState {
  readonly seasonId: number | undefined;
  readonly endsAt: number;
  readonly assetId: string;
  readonly currentPoints: number;
  readonly purchasedType: DashPointsRewardsType;
  /** In the order of the way, one for each number of points. */
  readonly milestones: readonly DashPointsMilestone[];
}

function slotOf({ type, endsAt }: Entry, taken: Partial<Record<Slot, unknown>>): Slot | undefined {
  const isLimited = endsAt < Infinity;
  if (type === 'PAID') return isLimited ? 'premiumTimeLimitedReward' : 'premiumReward';
  if (type === 'PAID_PLUS') return isLimited ? 'premiumPlusTimeLimitedReward' : 'premiumPlusReward';
  if (type === 'PROGRESSIVE') return 'checkpointReward';
  return type === 'FREE' ? (taken.freeReward ? 'extraFreeReward' : 'freeReward') : undefined;
}

/** The better track takes the place of the other one. */
const isOpen = (type: string, purchased: DashPointsRewardsType) => type === 'FREE' || type === 'PROGRESSIVE' || type === purchased;

export function stateFrom({ points, milestones, ...pass }: Of<typeof DashPointsStateRecord>): DashPointsState {
  const stops = new Map<number, { assetId: string } & Partial<Record<Slot, DashPointsReward>>>();
  for (const entry of milestones) {
    if (entry.points === 0 && !isRewardsType(entry.type)) continue; // it brings nothing, and lies nowhere on the way
    const { bundle, isPromo, startsAt, endsAt, isMissed, rewardId } = entry;
    const stop = stops.get(entry.points) ?? { assetId: entry.assetId || pass.assetId };
    stops.set(entry.points, stop);
    const slot = slotOf(entry, stop);
    const state = entry.state ?? (isOpen(entry.type, pass.purchasedType) ? 'NOT_REACHED' : 'LOCKED');
    if (slot) stop[slot] = { bundleId: bundle, state, isPromo, startsAt, endsAt, isMissed, ...(rewardId && { rewardId }) };
  }
  const inOrder = [...stops].sort(([a], [b]) => a - b);
  return withPoints(
    {
      ...pass,
      currentPoints: points,
      milestones: inOrder.map(([pointsNeeded, stop], milestoneIndex) => ({ milestoneIndex, pointsNeeded, isReached: false, ...stop })),
    },
    points,
  );
}

/** What everybody gets at a stop, where it may be more than one prize: the first that waits, or else the next one to come. */
export function freePrizeOf({ freeReward, extraFreeReward, checkpointReward }: DashPointsMilestone): DashPointsReward | undefined {
  const all = [freeReward, extraFreeReward, checkpointReward].flatMap((one) => one ?? []);
  return all.find(isCollectAvailable) ?? all.find((one) => !isCompleted(one)) ?? all[0];
}

/** All prizes at one stop of the way. */
export const rewardsOf = (milestone: DashPointsMilestone): DashPointsReward[] => slots.flatMap((slot) => milestone[slot] ?? []);

const eachReward = (milestone: DashPointsMilestone, change: (reward: DashPointsReward, slot: Slot) => DashPointsReward) => {
  const rewards: Partial<Record<Slot, DashPointsReward>> = {};
  for (const slot of slots) if (milestone[slot]) rewards[slot] = change(milestone[slot], slot);
  return { ...milestone, ...rewards };
};

function reached(reward: DashPointsReward): DashPointsReward {
  if (reward.state !== 'NOT_REACHED' || reward.isMissed) return reward;
  return isExpired(reward) ? { ...reward, isMissed: true } : { ...reward, state: 'COLLECT_AVAILABLE' };
}

export const withPoints = (pass: DashPointsState, currentPoints: number): DashPointsState => ({
  ...pass,
  currentPoints,
  milestones: pass.milestones.map((milestone) =>
    milestone.pointsNeeded <= currentPoints ? { ...eachReward(milestone, reached), isReached: true } : milestone,
  ),
});

/** Not every server tells the states of the prizes: what it has just paid is collected. */
export const withCollected = (pass: DashPointsState, points: number, bundleId: string): DashPointsState => ({
  ...pass,
  milestones: pass.milestones.map((milestone) =>
    milestone.pointsNeeded === points
      ? eachReward(milestone, (reward) =>
          reward.bundleId === bundleId && reward.state === 'COLLECT_AVAILABLE' ? { ...reward, state: 'COLLECTED' } : reward,
        )
      : milestone,
  ),
});

const further = <T>(order: readonly T[], a: T, b: T): T => (order.indexOf(a) > order.indexOf(b) ? a : b);

/** Not every server names the season. Another one has other pictures, or begins with fewer points. */
const isSameSeason = (older: DashPointsState, newer: DashPointsState): boolean =>
  older.seasonId === undefined || newer.seasonId === undefined
    ? older.assetId === newer.assetId && older.currentPoints <= newer.currentPoints
    : older.seasonId === newer.seasonId;

/** Where the season has no number, such a message is late, or it tells of a new season. Only the server knows. */
export const isInDoubt = (known: DashPointsState, told: Pick<DashPointsState, 'seasonId' | 'currentPoints' | 'assetId'>): boolean =>
  (known.seasonId === undefined || told.seasonId === undefined) &&
  (told.currentPoints < known.currentPoints || told.assetId !== known.assetId);

/** Messages come late, twice or in another order. What of a season is reached, bought or collected stays so. */
export function mergeStates(older: DashPointsState | undefined, newer: DashPointsState | undefined): DashPointsState | undefined {
  if (!older || !newer) return newer;
  const isNamed = older.seasonId !== undefined && newer.seasonId !== undefined;
  if (!isSameSeason(older, newer)) return isNamed && older.seasonId > newer.seasonId && clock.now() < older.endsAt ? older : newer;
  const known = new Map(older.milestones.map((milestone) => [milestone.pointsNeeded, milestone]));
  const milestones = newer.milestones.map((milestone) =>
    eachReward(milestone, (reward, slot) => {
      const before = known.get(milestone.pointsNeeded)?.[slot];
      return before?.bundleId === reward.bundleId ? { ...reward, state: further(rewardStates, before.state, reward.state) } : reward;
    }),
  );
  const purchasedType = isNamed ? further(rewardsTypes, older.purchasedType, newer.purchasedType) : newer.purchasedType;
  return withPoints({ ...newer, purchasedType, milestones }, Math.max(older.currentPoints, newer.currentPoints));
}

/** Nothing to show, such as between two seasons. */
export const isNotValid = ({ milestones }: DashPointsState): boolean => milestones.length === 0;

const paidSlots = {
  PAID: ['premiumReward', 'premiumTimeLimitedReward'],
  PAID_PLUS: ['premiumPlusReward', 'premiumPlusTimeLimitedReward'],
} as const satisfies Record<string, readonly Slot[]>;

/** What a player sees who looks at one premium track: all but the stops that only the other one has. */
export function getMilestonesForType({ milestones }: DashPointsState, type: DashPointsRewardsType): DashPointsMilestone[] {
  const hidden: readonly Slot[] =
    type === 'PAID' ? paidSlots.PAID_PLUS : type === 'PAID_PLUS' ? paidSlots.PAID : Object.values(paidSlots).flat();
  return milestones.filter((milestone) => {
    const filled = slots.filter((slot) => milestone[slot]);
    return filled.length === 0 || filled.some((slot) => !hidden.includes(slot));
  });
}

export const isTimeLimited = ({ premiumTimeLimitedReward, premiumPlusTimeLimitedReward }: DashPointsMilestone): boolean =>
  (premiumTimeLimitedReward ?? premiumPlusTimeLimitedReward) !== undefined;
export const getTimeLimitedRewardForType = (milestone: DashPointsMilestone, type: DashPointsRewardsType): DashPointsReward | undefined =>
  type === 'PAID' ? milestone.premiumTimeLimitedReward : milestone.premiumPlusTimeLimitedReward;
export const promoMilestones = ({ milestones }: DashPointsState): DashPointsMilestone[] =>
  milestones.filter((one) => one.premiumTimeLimitedReward?.isPromo || one.premiumPlusTimeLimitedReward?.isPromo);

export const isStarted = ({ startsAt }: DashPointsReward): boolean => startsAt <= clock.now();
export const isExpired = ({ endsAt }: DashPointsReward): boolean => endsAt <= clock.now();
export const isActive = (reward: DashPointsReward): boolean => isStarted(reward) && !isExpired(reward);
export const isCompleted = ({ state }: DashPointsReward): boolean => state === 'COLLECTED';
export const isCollectAvailable = ({ state, isMissed }: DashPointsReward): boolean => state === 'COLLECT_AVAILABLE' && !isMissed;

export const nextMilestone = ({ milestones }: DashPointsState): DashPointsMilestone | undefined =>
  milestones.find(({ isReached }) => !isReached);

/** The way from the last milestone to the next; nothing when all are reached. */
export function progressOf(pass: DashPointsState): { readonly points: number; readonly target: number } | undefined {
  const next = nextMilestone(pass);
  const from = (next && pass.milestones[next.milestoneIndex - 1]?.pointsNeeded) ?? 0;
  return next && { points: pass.currentPoints - from, target: next.pointsNeeded - from };
}
