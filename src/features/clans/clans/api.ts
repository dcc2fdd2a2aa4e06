/** What other features may know of clans. Those of the clans themselves, in the folders beside this one, know no more either. */

export { Clans } from './contract.ts';
export {
  type ClanFlowResult,
  ClanLogoModel,
  type ClanMemberRecord,
  ClanModel,
  type ClanUserModel,
  ClanUserListModel,
  CurrentClanInfo,
} from './records.ts';
export { type ClanUserRole } from './server.ts';
export { clanSkuLogoUrls } from './assets.ts';
export { isClanPromoActive, LeaguePointsReceived } from './points.ts';
export { getClanUserList, getCurrentClanId, isCurrentUserInClan, refreshUserClanStatuses } from './service.ts';
export { ClanBannersOutlet, ClanChestOutlet, type ClanPage, clanPage, ClanRankOutlet, type ClanVisit } from './pages.ts';
