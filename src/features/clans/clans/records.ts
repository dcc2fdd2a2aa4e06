/**
 * What the screens know of clans. `EMPTY` and the like stand for an answer that there is not. They look like one that is
 * merely empty, so ask for the thing itself: `if (clan === ClanModel.WITH_ERROR) …`.
 */

import { inOneLine } from '../../../engine/text/markup.ts';
import type { ClanDto, ClanUserRole, ClanUserStatus } from './server.ts';

export type ClanRequestResult = 'SUCCESS' | 'ERROR';

/** How a screen of the clans has ended. */
export type ClanFlowResult =
  | 'CLOSED'
  | 'ERROR'
  | 'BACK_TO_PREVIOUS_SCREEN'
  | 'LEFT'
  | 'QUICK_JOINED'
  | 'REQUESTED_TO_FIND'
  | 'REQUESTED_TO_QUICK_JOIN'
  | 'CLAN_CHEST_OFFER_BOUGHT'
  | 'UNKNOWN'
  | 'NONE'
  | 'PROFILE_CHANGED';

/** A crest, in three sizes. */
export interface ClanLogoModel {
  readonly id: string;
  readonly smallLogoUrl: string;
  readonly mediumLogoUrl: string;
  readonly bigLogoUrl: string;
  /** What lies behind the clan's card. */
  readonly backgroundUrl: string;
}
const noLogo: ClanLogoModel = { id: '', smallLogoUrl: '', mediumLogoUrl: '', bigLogoUrl: '', backgroundUrl: '' };
export const ClanLogoModel = { EMPTY: noLogo };

export interface ClansLogoModel {
  readonly items: readonly ClanLogoModel[];
}
export const ClansLogoModel = { EMPTY: { items: [] } as ClansLogoModel };

/** What a clan is to the player, and the player to it. */
export interface ClanStatusModel {
  readonly clanId: string;
  readonly status: ClanUserStatus;
  readonly userRole: ClanUserRole;
}
export const ClanStatusModel = { EMPTY: { clanId: '', status: 'UNKNOWN', userRole: 'GUEST' } as ClanStatusModel };

export interface UserClanStatusesModel {
  readonly statuses: readonly ClanStatusModel[];
}
export const UserClanStatusesModel = {
  empty: { statuses: [] } as UserClanStatusesModel,
  withError: { statuses: [] } as UserClanStatusesModel,
};

export interface ClanModel {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  /** Of its crest, which may be missing among those that we know. */
  readonly avatarId: string;
  readonly logo: ClanLogoModel;
  /** As the server calls it; see `clanTypeOf`. */
  readonly type: string;
  readonly joinState: ClanUserStatus;
  readonly memberCount: number;
  readonly memberCapacity: number;
  readonly minTierToJoin: number;
  readonly minLevelToJoin: number;
  readonly createdAt: number;
}
const noClan = (): ClanModel => ({
  id: '',
  name: '',
  description: '',
  avatarId: '',
  logo: noLogo,
  type: '',
  joinState: 'UNKNOWN',
  memberCount: 0,
  memberCapacity: 0,
  minTierToJoin: 0,
  minLevelToJoin: 0,
  createdAt: 0,
});
export const ClanModel = { EMPTY: noClan(), WITH_ERROR: noClan(), CLAN_NOT_FOUND: noClan() };

export interface ClanListModel {
  readonly clans: readonly ClanModel[];
}
export const ClanListModel = { EMPTY: { clans: [] } as ClanListModel, WITH_ERROR: { clans: [] } as ClanListModel };

export interface ClanUserModel {
  readonly id: string;
  readonly name: string;
  readonly avatarUrl: string;
  readonly role: ClanUserRole;
  /** What they have earned for the clan in this week. */
  readonly points: number;
  /** They play now. */
  readonly isOnline: boolean;
}
export interface ClanUserListModel {
  readonly users: readonly ClanUserModel[];
  readonly name: string;
  readonly id: string;
  readonly clanLogo: ClanLogoModel;
}
const noUsers = (): ClanUserListModel => ({ users: [], name: '', id: '', clanLogo: noLogo });
export const ClanUserListModel = { EMPTY: noUsers(), CLAN_NOT_FOUND: noUsers(), WITH_ERROR: noUsers() };

export interface ClanIdsPage {
  readonly clansIds: readonly string[];
  readonly nextOffset: number;
}
const noIds = (): ClanIdsPage => ({ clansIds: [], nextOffset: 0 });
export const ClanIdsPage = { empty: noIds(), withError: noIds() };

/** The player's own clan, as features outside the clans know it. */
export interface CurrentClanInfo {
  readonly clanId: string;
  readonly clanInfoLogo: ClanLogoModel;
  readonly clanMembers: readonly ClanMemberRecord[];
}
interface ClanMemberRecord {
  readonly userId: string;
  readonly userName: string;
  readonly userAvatar: string;
}
export const CurrentClanInfo = { EMPTY: { clanId: '', clanInfoLogo: noLogo, clanMembers: [] } as CurrentClanInfo };

/** Whoever has a role in a clan is in it. */
const isMember = ({ userRole }: ClanStatusModel) => userRole !== 'GUEST';

export function joinStateOf({ statuses }: UserClanStatusesModel, clanId: string): ClanUserStatus {
  const one = statuses.find((one) => one.clanId === clanId) ?? ClanStatusModel.EMPTY;
  return isMember(one) ? 'JOINED' : one.status;
}

/** The clan that the player is in. */
export const ownClanOf = ({ statuses }: UserClanStatusesModel): ClanStatusModel => statuses.find(isMember) ?? ClanStatusModel.EMPTY;

export const buildClanModel = (clan: ClanDto, logo: ClanLogoModel, joinState: ClanUserStatus): ClanModel => ({
  id: clan.clanId,
  name: inOneLine(clan.name),
  description: inOneLine(clan.description),
  avatarId: clan.avatarId,
  logo,
  type: clan.type,
  joinState,
  memberCount: clan.memberCount,
  memberCapacity: clan.memberCapacity,
  minTierToJoin: clan.minTierToJoin,
  minLevelToJoin: clan.joinRestrictions.minLevel,
  createdAt: clan.createdTsMillis,
});
