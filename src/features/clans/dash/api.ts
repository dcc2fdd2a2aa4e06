import { request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';

export interface ClanDashLeaderboardPlace {
  readonly userId: string;
  readonly place: number;
  readonly points: number;
  /** Some members take no part, such as those who have come too late. */
  readonly isLeaderBoardParticipant: boolean;
  readonly rewards: readonly Sku[];
}

/** A pass that a clan plays together for some days. */
export const ClanDash = topic('GB.ClanDash', {
  /** Of the members of a clan. The list is spelt as others know it. */
  leaderboard: request<{ clanId: string }, { eligibilityPointsFrom: number; leaderbord: readonly ClanDashLeaderboardPlace[] }>(
    'ClanDashLeaderboard',
    { eligibilityPointsFrom: 0, leaderbord: [] },
  ),
});
