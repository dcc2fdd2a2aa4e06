/** What the clan dash's screens and flows read: the player's missions, the clan's bar, its rank, and who has done how much. */

import type { ArenaReward } from '../../../lobby/arena-rewards/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { shareOf, wayBetween } from '../../../runtime/numbers.ts';
import type { ClanDashLeaderboardPlace } from './api.ts';
import type { ClanDashBarDto, ClanDashLeaderboardDto, ClanDashMission, ClanRankDto } from './server.ts';

/** By this id the server sends a bonus mission that the player has not unlocked yet. */
export const lockedBonusMissionId = 'locked-bonus-mission';
export const isLockedBonusMission = ({ id }: Pick<ClanDashMission, 'id'>): boolean => id === lockedBonusMissionId;
export const isComplete = ({ progress, goal }: Pick<ClanDashMission, 'progress' | 'goal'>): boolean => progress >= goal;
/** From 0 to 1; what asks for nothing is done. */
export const shareDone = ({ progress, goal }: Pick<ClanDashMission, 'progress' | 'goal'>): number => shareOf(progress, goal, 1);

export interface ClanDashMissionsState {
  readonly missions: readonly ClanDashMission[];
  readonly endTs: number;
}
export const noMissions: ClanDashMissionsState = { missions: [], endTs: 0 };

export const isAllRegularMissionsCompleted = ({ missions }: ClanDashMissionsState): boolean =>
  missions.every((one) => one.type !== 'REGULAR' || isComplete(one));
export const isHasActiveBonusMission = ({ missions }: ClanDashMissionsState): boolean =>
  missions.some((one) => one.type === 'BONUS' && !isLockedBonusMission(one) && !isComplete(one));

/** Those that are nearly done come first, what waits for others after them, and what is done last. */
export function sortedMissionsByCompletion({ missions }: ClanDashMissionsState): ClanDashMission[] {
  const rank = (one: ClanDashMission) => (isLockedBonusMission(one) ? 1 : isComplete(one) ? 2 : 0);
  return [...missions].sort((a, b) => rank(a) - rank(b) || shareDone(b) - shareDone(a));
}

export type ClanDashBarInfoState = ClanDashBarDto;
export const noBar: ClanDashBarInfoState = {
  endTs: 0,
  cooldownEndTs: 0,
  points: 0,
  isPremiumPurchased: false,
  isUserEligibleForReward: false,
  pointsToEligibility: 0,
  milestones: [],
};
/** Prizes of the premium track are only for those who have bought it. */
export const isRewardAvailable = ({ isPremiumPurchased }: ClanDashBarInfoState, type: string): boolean =>
  type !== 'PREMIUM' || isPremiumPurchased;

/** A bar that can't be drawn counts as none. */
export function buildClanDashBar(bar: ClanDashBarDto): ClanDashBarInfoState | undefined {
  const milestones = [...bar.milestones].sort((a, b) => a.points - b.points);
  return milestones.length > 0 ? { ...bar, milestones } : undefined;
}

/** One milestone of the bar, with all that its column shows. */
export interface ClanDashPassItemModel {
  readonly id: number;
  readonly barState: ClanDashBarInfoState;
  readonly milestoneModel: ClanDashBarInfoState['milestones'][number];
  readonly isCurrentMilestoneReached: boolean;
  readonly isNextMilestoneReached: boolean;
  readonly isLastMilestone: boolean;
  readonly pointsToCurrentMilestone: number;
  /** How far the clan is on the way to here and on the way from here, from 0 to 1. */
  readonly wayHere: number;
  readonly wayOn: number;
}
export function passItems(bar: ClanDashBarInfoState): ClanDashPassItemModel[] {
  const { milestones, points } = bar;
  const wayFrom = (place: number): number => {
    const [from, to] = [milestones[place]?.points ?? 0, milestones[place + 1]?.points];
    return to === undefined ? 0 : wayBetween(points, from, to);
  };
  return milestones.map((milestoneModel, place) => {
    const next = milestones[place + 1];
    return {
      id: place,
      barState: bar,
      milestoneModel,
      isCurrentMilestoneReached: points >= milestoneModel.points,
      isNextMilestoneReached: next !== undefined && points >= next.points,
      isLastMilestone: next === undefined,
      pointsToCurrentMilestone: Math.max(0, milestoneModel.points - points),
      wayHere: place > 0 ? wayFrom(place - 1) : 1,
      wayOn: wayFrom(place),
    };
  });
}

export type ClanRankState = ClanRankDto & { readonly currentRankId: number };
export const noRank: ClanRankState = { currentRankId: -1, maxRankId: -1, isCompleted: false, endTs: 0 };
/** A clan without a rank has none to show. Of the first one a server may leave out the number, which is 0. */
export function buildClanRank(rank: ClanRankDto): ClanRankState | undefined {
  const { currentRankId = rank.maxRankId < 0 ? -1 : 0 } = rank;
  return currentRankId < 0 ? undefined : { ...rank, currentRankId };
}

/** What the arena rewards of the clan dash are for, by the types that the server gives them. */
export const rewardTypes = {
  regularMission: ['CLAN_DASH_MISSION', 'CLAN_DASH_REGULAR_MISSION'],
  bonusMission: ['CLAN_DASH_BONUS_MISSION'],
  bar: ['CLAN_DASH_BAR'],
  rank: ['CLAN_RANK'],
} as const;
export type RewardPurpose = keyof typeof rewardTypes;
export const allRewardTypes: readonly string[] = Object.values(rewardTypes).flat();

/** Rewards that are granted and wait for the player. */
export class ClanDashRewardsState {
  static readonly EMPTY = new ClanDashRewardsState([], false);

  /** Not known: the server has not told of any yet. */
  constructor(
    readonly arenaRewards: readonly ArenaReward[],
    readonly isKnown = true,
  ) {}

  getRewardById(rewardId: string): ArenaReward | undefined {
    return this.arenaRewards.find((one) => one.rewardId === rewardId);
  }
  hasReward(rewardId: string): boolean {
    return this.getRewardById(rewardId) !== undefined;
  }
  for(purpose: RewardPurpose): ArenaReward[] {
    return this.arenaRewards.filter(({ type }) => rewardTypes[purpose].some((one) => one === type));
  }
  isAvailable(purpose: RewardPurpose): boolean {
    return this.for(purpose).length > 0;
  }
  without(...rewardIds: readonly string[]): ClanDashRewardsState {
    return new ClanDashRewardsState(this.arenaRewards.filter((one) => !rewardIds.includes(one.rewardId)));
  }
}

export interface ClanDashLeaderboardState {
  /** What a member must have earned to have a part in the clan's prizes. */
  readonly eligibilityPointsFrom: number;
  readonly places: readonly ClanDashLeaderboardPlace[];
  readonly ownUserId: string;
  readonly leaderboardClanId: string;
}
export const noLeaderboard: ClanDashLeaderboardState = { eligibilityPointsFrom: 0, places: [], ownUserId: '', leaderboardClanId: '' };

export const buildLeaderBoard = (
  dto: ClanDashLeaderboardDto | undefined,
  leaderboardClanId: string,
  ownUserId: string,
): ClanDashLeaderboardState | undefined => dto && { ...dto, ownUserId, leaderboardClanId };

const ownPlace = ({ places, ownUserId }: ClanDashLeaderboardState) => places.find(({ userId }) => userId === ownUserId);
export const isEligibleOnLeaderboard = (board: ClanDashLeaderboardState): boolean =>
  (ownPlace(board)?.points ?? -1) >= board.eligibilityPointsFrom;
export const pointsToEligibility = (board: ClanDashLeaderboardState): number =>
  Math.max(0, board.eligibilityPointsFrom - (ownPlace(board)?.points ?? 0));

export const hasEnded = (endTs: number): boolean => endTs <= clock.now();
/** Without one there is nothing to win, and nothing to buy. */
export const isRaceOn = (bar: ClanDashBarInfoState): boolean => bar !== noBar && !hasEnded(bar.endTs);
