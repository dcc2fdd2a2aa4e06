/** What other features may know of clans. Those of the clans themselves, in the folders beside this one, know no more either. */

export { Clans } from './contract.ts';
export { type ClanFlowResult, ClanUserListModel, ownClanOf } from './records.ts';
export { type ClanChestCycle, ClanChestsCycleFinished, ClanChestsEligible, ClanChestsFinish, ClanUserRole } from './server.ts';
export { clanFeatureEntries } from './entries.ts';
export { isClanWidgetWithMessagesCounter } from './config.ts';
export { collectChallengeReward, collectChestsCycleRewards, getChests, sendJoinConfirmation } from './operations.ts';
export { getTopAchievedChest, isClanPromoActive, isSameReceipt, type LeaguePointsMessageModel, LeaguePointsReceived } from './points.ts';
export { showRefusal } from './refusals.ts';
export {
  asMember,
  avatarsOf,
  getClanUsers,
  getCurrentClanId,
  isCurrentUserInClan,
  outOfClan,
  refreshUserClanStatuses,
  userClanStatuses,
} from './service.ts';
export {
  ClanArrivalOutlet,
  ClanBannersOutlet,
  ClanChestOutlet,
  ClanLeaderboardOutlet,
  clanPage,
  ClanRankOutlet,
  type ClanVisit,
} from './pages.ts';
export { waitingMessages } from './unread.ts';
