/**
 * All that the player's game knows of clans comes through here. No failure of the server gets out as an exception: the answer
 * is then `WITH_ERROR` or the like.
 */

import { type Ask, type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { safe } from '../../../runtime/server.ts';
import { shared } from '../../../runtime/turns.ts';
import { Profile } from '../../social/profile/api.ts';
import { clanLogos, logoIn } from './assets.ts';
import { Clans } from './contract.ts';
import {
  buildClanModel,
  ClanIdsPage,
  ClanListModel,
  ClanModel,
  type ClanRequestResult,
  ClanUserListModel,
  joinStateOf,
  ownClanOf,
  UserClanStatusesModel,
} from './records.ts';
import { type ClanDto, type ClanMemberDto, ClansServer, ClanStatusChanged } from './server.ts';

const log = logger('ClansService', Category.FEATURE);

/** The answer, or nothing when it fails; `said` is logged then. */
async function orFailed<T>(host: Host, work: Promise<T>, said: string): Promise<T | undefined> {
  try {
    return await host.wait(work);
  } catch (error) {
    if (host.ended) throw error;
    log.error(said, error);
    return undefined;
  }
}

/** What the player's clans are to them. The last answer counts until there is a newer one, so nobody seems to be without a clan meanwhile. */
export const userClanStatuses = live<UserClanStatusesModel>(
  {
    async ask(host) {
      log.debug('Clans: refresh userClanStatuses');
      const { statuses } = await host.ask(ClansServer.statuses);
      return { statuses: statuses.map(({ clanId, status, role }) => ({ clanId, status, userRole: status === 'JOINED' ? role : 'GUEST' })) };
    },
  },
  {
    follow(now, session) {
      let before = UserClanStatusesModel.empty;
      session.on(now.changed, (statuses) => {
        session.publish(Clans.statusesChanged, { statuses, before });
        before = statuses;
      });
      session.on(ClanStatusChanged, () => refreshUserClanStatuses(session));
    },
  },
);

export async function getUserClanStatuses(host: Host): Promise<UserClanStatusesModel> {
  const statuses = await orFailed(host, host.ask(userClanStatuses), 'Clans: refresh userClanStatuses returned error');
  return statuses ?? UserClanStatusesModel.withError;
}

export async function refreshUserClanStatuses(host: Host): Promise<ClanRequestResult> {
  const statuses = await orFailed(host, host.get(userClanStatuses).refresh(), 'Clans: refresh userClanStatuses returned error');
  return statuses ? 'SUCCESS' : 'ERROR';
}

/** The id of the player's clan, or the empty text. */
export const getCurrentClanId = async (host: Host): Promise<string> => ownClanOf(await getUserClanStatuses(host)).clanId;
export const isCurrentUserInClan = async (host: Host): Promise<boolean> => (await getCurrentClanId(host)) !== '';

const avatarsOf = async (host: Host, members: readonly ClanMemberDto[]) => {
  const { userProfiles } = await host.ask(
    Profile.getUsersAvatarList,
    members.map(({ userId, userInfo }) => ({
      userId,
      iconIdx: userInfo!.avatarImageCustom,
      socialPhotoUrl: userInfo!.photoUrl,
    })),
  );
  return new Map(userProfiles.map(({ userId, avatarUrl }) => [userId, avatarUrl ?? '']));
};

/** The members of a clan; without the clan's own name and crest, which `getClanInfo` adds. */
export async function getClanUserList(host: Host, clanId: string): Promise<ClanUserListModel> {
  log.debug('Clans: get ClanUserListDto data');
  const failed = 'Clans: can not get ClanUserListDto data';
  const answer = await orFailed(host, host.ask(ClansServer.members, { clanId }), failed);
  if (!answer) return ClanUserListModel.WITH_ERROR;
  const { members } = answer;
  if (!members) log.error(failed);
  else if (members.some(({ userInfo }) => !userInfo)) log.error('clanMembersDto.members have member without name.');
  else {
    const avatars = await avatarsOf(host, members);
    const users = members.map(({ userId: id, userInfo, role, points }) => ({
      id,
      name: userInfo!.name,
      avatarUrl: avatars.get(id) ?? '',
      role,
      points,
    }));
    return { ...ClanUserListModel.EMPTY, id: clanId, users };
  }
  return ClanUserListModel.WITH_ERROR;
}

export async function getClanInfoList(host: Host, clanIds: readonly string[]): Promise<ClanListModel> {
  log.debug('Clans: get ClanDto[] data');
  const clans = await orFailed(host, host.ask(ClansServer.clans, { clanIds: [...clanIds] }), 'Clans: can not get ClanDto[] data');
  if (!clans) return ClanListModel.WITH_ERROR;
  const [logos, statuses] = await Promise.all([host.ask(clanLogos), getUserClanStatuses(host)]);
  if (statuses === UserClanStatusesModel.withError) return ClanListModel.WITH_ERROR;
  return { clans: clans.map((clan) => buildClanModel(clan, logoIn(logos, clan.avatarId), joinStateOf(statuses, clan.clanId))) };
}

/** Makes a model of what the server has answered, and tells everybody of it. */
export async function modelOf(host: Host, clan: ClanDto): Promise<ClanModel> {
  const [logos, statuses] = await Promise.all([host.ask(clanLogos), getUserClanStatuses(host)]);
  const model = buildClanModel(clan, logoIn(logos, clan.avatarId), joinStateOf(statuses, clan.clanId));
  host.publish(Clans.clanModelChanged, { clan: model, statuses });
  return model;
}

async function loadClan(host: Host, clanId: string): Promise<ClanModel> {
  log.debug("Clans: get 'user clan data' request");
  const answer = await orFailed(host, host.ask(safe(ClansServer.clan), { clanId }), '_clansApi.GetClanInfo(clanId) return error.');
  if (!answer) return ClanModel.WITH_ERROR;
  return answer.isSuccess ? modelOf(host, answer.data) : ClanModel.CLAN_NOT_FOUND;
}
const clanLoader = perSession((session) => shared(session, loadClan, (clanId: string) => clanId));

/** Those who want the same clan meanwhile share one request. */
export const getClanModel = async (host: Host, clanId: string): Promise<ClanModel> =>
  (await host.wait(host.get(clanLoader)(clanId))) ?? ClanModel.WITH_ERROR;

/** The whole of the player's own clan; `CLAN_NOT_FOUND` for a player without one. */
export const ownClanInfo: Ask<void, ClanUserListModel> = {
  async ask(host) {
    const clanId = await getCurrentClanId(host);
    if (!clanId) return ClanUserListModel.CLAN_NOT_FOUND;
    const [clan, list] = await Promise.all([getClanModel(host, clanId), getClanUserList(host, clanId)]);
    if (clan === ClanModel.CLAN_NOT_FOUND) return ClanUserListModel.CLAN_NOT_FOUND;
    if (clan === ClanModel.WITH_ERROR || list === ClanUserListModel.WITH_ERROR) return ClanUserListModel.WITH_ERROR;
    return { ...list, name: clan.name, clanLogo: clan.logo };
  },
};

const resultOf = async (host: Host, work: Promise<unknown>, said: string): Promise<ClanRequestResult> =>
  (await orFailed(
    host,
    work.then(() => 'SUCCESS' as const),
    said,
  )) ?? 'ERROR';

export async function leaveClan(host: Host): Promise<ClanRequestResult> {
  log.debug('Clans: leave clan request');
  const result = await resultOf(host, host.ask(ClansServer.leave), 'Clans: Returned leave clan response with error');
  if (result === 'SUCCESS') {
    const statuses = host.get(userClanStatuses);
    statuses.set(UserClanStatusesModel.empty); // an answer from before has nothing to say any more
    host.publish(Clans.userInfoChanged);
  }
  return result;
}

export async function cancelJoiningClan(host: Host, clanId: string): Promise<ClanRequestResult> {
  log.debug(`Clans: cancel joining clan id = ${clanId} request `);
  return resultOf(host, host.ask(ClansServer.cancelJoining, { clanId }), 'Clans: Returned cancel joining clan response with error');
}

export async function kickOutMember(host: Host, userId: string): Promise<ClanRequestResult> {
  log.debug(`Clans: Requested admin kick out member id ${userId}`);
  return resultOf(host, host.ask(ClansServer.kickOut, { userId }), 'Clans: Returned admin kick out member response with error');
}

export async function findClansIds(host: Host, name: string, offset: number): Promise<ClanIdsPage> {
  log.debug('Clans: get ClanIds data from matching service');
  const page = await orFailed(host, host.ask(ClansServer.find, { name, offset }), 'Clans: Get ClanIds data from matching service failed.');
  return page ?? ClanIdsPage.withError;
}
