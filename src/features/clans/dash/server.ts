import { flag, int, list, maybe, must, num, type Of, oneOf, or, record, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Mission = {
  id: must(text),
  type: oneOf('REGULAR', 'BONUS'),
  progress: num,
  goal: num,
  /** The dynamic asset with its icon and texts. */
  assetId: text,
  /** The points are badges of the clan. */
  rewards: { skus: list(Sku), points: num },
};
export type ClanDashMission = Of<typeof Mission>;
export type ClanDashMissionType = ClanDashMission['type'];

/** One prize at a milestone. The id is that of the arena reward, once the player has been granted it. */
const BarReward = record({ type: or(text, 'FREE'), rewardId: text, rewards: list(Sku) }, [
  ({ rewardId, rewards }) => rewardId !== '' || rewards.length > 0,
  'a prize that holds something',
]);
const Milestone = { milestone: int, points: num, rewards: list(BarReward) };
const Bar = {
  endTs: num,
  cooldownEndTs: num,
  /** What the whole clan has. */
  points: num,
  isPremiumPurchased: flag,
  isUserEligibleForReward: flag,
  /** What the player must still earn to have a part in the prizes. */
  pointsToEligibility: num,
  milestones: list(Milestone),
};
const Rank = {
  currentRankId: maybe(int),
  maxRankId: or(int, -1),
  /** The next one is theirs when the dash is over. */
  isCompleted: flag,
  endTs: num,
};
const Place = { userId: must(text), place: int, points: num, rewards: list(Sku) };

export type ClanDashBarDto = Of<typeof Bar>;
export type ClanRankDto = Of<typeof Rank>;
const Leaderboard = { eligibilityPointsFrom: num, places: list(Place) };
export type ClanDashLeaderboardDto = Of<typeof Leaderboard>;

const ofClan = { clanId: must(text) };
export const ClanDashServer = server('stage_data:clan_dash_service_path', {
  missions: get('clans/{clanId}/missions', ofClan, { endTs: num, missions: list(Mission) }),
  bar: get('clans/{clanId}/bar', ofClan, Bar),
  rank: get('clans/{clanId}/rank', ofClan, Rank),
  leaderboard: get('clans/{clanId}/leaderboard', ofClan, Leaderboard),
});

/** The player has earned enough to have a part in the clan's prizes. */
export const ReachedEligibility = message('clans-bar.user-reached-eligibility-for-reward', {});
export const RankChanged = message('clans-rank.rank-change', { currentRankId: or(int, -1), previousRankId: or(int, -1) });
export const RankRewarded = message('clans-rank.rank-reward', { rewardId: text });
/** Another member has brought the clan on. It carries no points, so that a late one can't turn them back. */
export const ClanDashMoved = message('clan-dash.moved', { clanId: text }, 'UNHEARD');
