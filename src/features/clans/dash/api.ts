import { event, request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';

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
});
