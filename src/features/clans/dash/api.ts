import { event, request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { ClanDashMission } from './server.ts';

export interface ClanDashLeaderboardPlace {
  readonly userId: string;
  readonly place: number;
  readonly points: number;
  readonly rewards: readonly Sku[];
}

/** A pass that a clan plays together for some days. */
export const ClanDash = topic('GB.ClanDash', {
  /** Of the members of a clan. The list is spelt as others know it. */
  leaderboard: request<{ clanId: string }, { eligibilityPointsFrom: number; leaderbord: readonly ClanDashLeaderboardPlace[] }>(
    'CLAN_DASH_LEADERBOARD',
    { eligibilityPointsFrom: 0, leaderbord: [] },
  ),
  /** How many missions the clan has, and whether the player may take part in them. */
  missionsInfo: request<{ clanId: string }, { missionsCount: number; isEligibleForMissions: boolean; isAllMissionsCompleted: boolean }>(
    'CLAN_DASH_MISSIONS_INFO',
    { missionsCount: 0, isEligibleForMissions: false, isAllMissionsCompleted: false },
  ),
  /** The player has come to a clan, or is in none any more. */
  inClanChanged: event<boolean>('CLAN_DASH_IN_CLAN_CHANGED'),

  /** The next opening of the page begins with this tab: "Missions", "Rewards" or "Rank". */
  openTab: event<string>('CLAN_DASH_OPEN_TAB'),
  pageOpened: event('CLAN_DASH_PAGE_OPENED'),
  pageClosed: event('CLAN_DASH_PAGE_CLOSED'),
  isPageOpen: request<void, boolean>('CLAN_DASH_IS_PAGE_OPEN', false),
  /** The player has earned their part in the clan's prizes. The next opening of the page tells them so. */
  eligibilityReached: event('CLAN_DASH_ELIGIBILITY_REACHED'),
  /** The next opening offers what waits on the premium track. */
  claimWhatYours: event('CLAN_DASH_CLAIM_WHAT_YOURS'),
  /** The next opening unlocks the premium track before the player's eyes. */
  premiumUnlocked: event('CLAN_DASH_PREMIUM_UNLOCKED'),
  /** The premium track has been bought, or the dash is over. */
  stateUpdated: event('CLAN_DASH_STATE_UPDATED'),
  missionCompleted: event<{
    readonly missionId: string;
    readonly missionType: ClanDashMission['type'];
    readonly completedMission?: ClanDashMission;
  }>('CLAN_DASH_MISSION_COMPLETED'),
  /** The same with the id alone, where there are no bonus missions. */
  regularMissionCompleted: event<string>('CLAN_DASH_REGULAR_MISSION_COMPLETED'),
});

/** Clans rise in rank from dash to dash. */
export const ClanRank = topic('GB.ClanRank', {
  stateChanged: event('CLAN_RANK_STATE_CHANGED'),
  rewardReceived: event<string>('CLAN_RANK_REWARD_RECEIVED'),
  showRewards: event('CLAN_RANK_SHOW_REWARDS'),
});
