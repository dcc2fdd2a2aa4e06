import { event, request, topic } from '../../../runtime/bus.ts';
import { type ClanFlowResult, type ClanModel, ClanUserListModel, CurrentClanInfo, type UserClanStatusesModel } from './records.ts';

interface Opening {
  /** From where the player comes, for analytics. */
  readonly activationSource: string;
}

export const Clans = topic('GB.Clans', {
  /** The player's own clan, or the way to one. Widgets say that they are one, so that we know how long the player waits. */
  openArena: request<Opening & { readonly openingSource?: 'WIDGET' }, ClanFlowResult>('OpenClanArena', 'UNKNOWN'),
  search: request<Opening, ClanFlowResult>('ClanSearch', 'UNKNOWN'),
  /** The server chooses a clan. */
  quickJoin: request<Opening, ClanFlowResult>('ClanQuickJoin', 'UNKNOWN'),
  /** The player has followed an invitation. */
  joinByLink: request<{ clanId: string }, ClanFlowResult>('JoinClanDeeplinkProccesing', 'UNKNOWN'),
  /** For players without a clan, in a place where only members can go on. With `onlyOnce`, once after each login. */
  showJoinInvite: request<Opening & { onlyOnce: boolean }, ClanFlowResult>('ShowClanJoinInvite', 'UNKNOWN'),
  /** Any clan, above what is open. */
  openClanProfile: request<{ clanId: string }, ClanFlowResult>('OpenClanProfile', 'UNKNOWN'),
  openWall: event('OpenClanWall'),
  openClan: event<Opening>('OpenClan'),
  /** Opens the clan on a page that another feature has brought, such as "Rewards". */
  openPage: event<Opening & { readonly page: string }>('CLANS_OPEN_PAGE'),

  /** Without a clan the id is the empty text, and the others answer `EMPTY` or `CLAN_NOT_FOUND`. */
  currentClanId: request<void, string>('CurrentClanId', ''),
  currentClanInfo: request<void, CurrentClanInfo>('CurrentClanInfo', CurrentClanInfo.EMPTY),
  getClanInfo: request<void, ClanUserListModel>('GetClanInfo', ClanUserListModel.WITH_ERROR),

  /** The player has joined or left a clan, has asked to, or has another role. */
  statusesChanged: event<{ readonly statuses: UserClanStatusesModel; readonly before: UserClanStatusesModel }>('ClanStatusesChanged'),
  /** The player has left their clan. */
  userInfoChanged: event('ClanUserInfoChanged'),
  /** There is news of a clan from the server. */
  clanModelChanged: event<{ readonly clan: ClanModel; readonly statuses: UserClanStatusesModel }>('ClanModelChanged'),

  /** How many messages wait in the clan, for the red dots that lead to it. */
  counterChanged: event<{ count: number }>('ClanTabCounterChanged'),
  /** Missions are the clan dash's. It shows or hides the badge, when the clan's screen asks for that. */
  newMissionsBadge: event<boolean>('CLANS_NEW_MISSIONS_BADGE'),
  checkMissionsBadge: event('CLANS_CHECK_MISSIONS_BADGE'),
  /** Whoever shows the missions says so. */
  missionsSeen: event('CLANS_MISSIONS_SEEN'),
  /** The player has left for a machine from a mission. */
  goSpinClicked: event('ClanGoSpinClicked'),
});
