/**
 * All that the player's game knows of clans comes through here. No question gets out with an exception when the server fails: the
 * answer is then `WITH_ERROR` or the like. What the player does fails with the reason, for `orRefused`.
 */

import { type Args, type Ask, type Host, perSession, Session } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger, type LogLevel } from '../../../runtime/log.ts';
import { reaches } from '../../../runtime/observable.ts';
import { isRefusal, safe } from '../../../runtime/server.ts';
import { shared } from '../../../runtime/turns.ts';
import { Profile } from '../../social/profile/api.ts';
import { ClanWall } from '../wall/api.ts';
import { clanLogos, logoIn, logosOrNone } from './assets.ts';
import { Clans } from './contract.ts';
import {
  buildClanModel,
  ClanIdsPage,
  ClanListModel,
  ClanModel,
  type ClanRequestResult,
  ClanUserListModel,
  type ClanUserModel,
  joinStateOf,
  ownClanOf,
  UserClanStatusesModel,
} from './records.ts';
import { type ClanDto, type ClanMemberDto, ClansServer, ClanStatusChanged } from './server.ts';

const log = logger('ClansService', Category.FEATURE);

/** The answer, or nothing when it fails or is missing; `said` is logged then. */
async function orFailed<T>(host: Host, work: Promise<T | undefined>, said: string, level: LogLevel = 'ERROR'): Promise<T | undefined> {
  try {
    const answer = await host.wait(work);
    if (answer === undefined) log.log(level, said);
    return answer;
  } catch (error) {
    if (host.ended) throw error;
    log.log(level, said, error);
    return undefined;
  }
}

const askStatuses = {
  async ask(host: Host): Promise<UserClanStatusesModel> {
    const { statuses } = await host.ask(ClansServer.statuses);
    return {
      statuses: statuses.map(({ clanId, status, userRole, role }) => {
        const told = userRole ?? role ?? 'GUEST';
        return { clanId, status, userRole: told === 'GUEST' && status === 'JOINED' ? 'MEMBER' : told };
      }),
    };
  },
};
/** What the player's clans are to them, for screens that follow it. Whoever decides by it asks `getUserClanStatuses`. */
export const userClanStatuses = live<UserClanStatusesModel>(askStatuses);

/** The player is in no clan any more, such as when they are thrown out. What is sold to members closes then. */
export const outOfClan = (host: Host): Promise<unknown> => reaches(host, host.get(userClanStatuses), (now) => ownClanOf(now).clanId === '');

/** The last answer shows until there is a newer one, so nobody seems to be without a clan meanwhile. A failure is not kept. */
const statusesRefresh = perSession((session) => {
  log.info('ClansService was created.');
  const kept = session.get(userClanStatuses);
  let clanId = '';
  session.on(kept.changed, (statuses) => {
    const left = clanId;
    ({ clanId } = ownClanOf(statuses));
    if (left && left !== clanId) session.publish(ClanWall.clanLeft, { clanId: left });
  });
  let last: Promise<ClanRequestResult> | undefined;
  const forget = () => void (last = undefined);
  const ask = async (): Promise<ClanRequestResult> => {
    log.debug('Clans: refresh userClanStatuses');
    let before = UserClanStatusesModel.empty;
    const said = 'Clans: refresh userClanStatuses returned error';
    const answer = await orFailed(
      session,
      kept.take(askStatuses.ask, (statuses) => {
        if (kept.isKnown) before = kept.value; // as it is now: of two answers only the first one changes something
        return statuses;
      }),
      said,
    );
    if (!answer) return 'ERROR';
    session.publish(Clans.statusesChanged, { statuses: kept.value, before });
    return 'SUCCESS';
  };
  const refresh = (): Promise<ClanRequestResult> => {
    const mine = ask().then((result) => {
      if (result === 'ERROR' && last === mine) forget();
      return result;
    });
    return (last = mine);
  };
  session.on(ClanStatusChanged, refresh);
  return { refresh, ready: () => last ?? refresh(), forget };
});

/** Those who ask meanwhile share one request; after a failure the next one asks again. */
export async function getUserClanStatuses(host: Host): Promise<UserClanStatusesModel> {
  const result = await host.wait(host.get(statusesRefresh).ready());
  return result === 'SUCCESS' ? host.get(userClanStatuses).value : UserClanStatusesModel.withError;
}

/** For when something else has changed them. */
export const refreshUserClanStatuses = (host: Host): Promise<ClanRequestResult> => host.wait(host.get(statusesRefresh).refresh());

/**
 * Asks for what changes the clan that the player is in, and then where they belong: the server has moved them even if the screen
 * has closed meanwhile, or its answer has got lost.
 */
export function changeClan<A, R>(host: Host, method: Ask<A, R>, ...args: Args<A>): Promise<R> {
  const session = host.get(Session);
  return host.wait(session.ask(method, ...args).finally(() => refreshUserClanStatuses(session)));
}

/** The id of the player's clan, or the empty text. While the server doesn't tell, they are still in the one that was known last. */
export async function getCurrentClanId(host: Host): Promise<string> {
  const statuses = await getUserClanStatuses(host);
  const kept = host.get(userClanStatuses);
  return ownClanOf(statuses === UserClanStatusesModel.withError && kept.isKnown ? kept.value : statuses).clanId;
}
export const isCurrentUserInClan = async (host: Host): Promise<boolean> => (await getCurrentClanId(host)) !== '';

/** Asks for what only members may know of their clan. Nothing for who is not in it, also when the server is the first to know that. */
export async function asMember<R>(host: Host, work: (clanId: string) => Promise<R>, wanted?: string): Promise<R | undefined> {
  const clanId = await getCurrentClanId(host);
  const isMember = (id: string) => id !== '' && id === (wanted ?? clanId);
  if (!isMember(clanId)) return undefined;
  try {
    return await work(clanId);
  } catch (error) {
    if (!isRefusal(error)) throw error;
    await refreshUserClanStatuses(host);
    if (isMember(await getCurrentClanId(host))) throw error;
    return undefined;
  }
}

interface Pictured {
  readonly userId: string;
  readonly avatarImageCustom: string;
  readonly photoUrl: string;
}
/** The addresses of people's pictures, by their ids. */
export async function avatarsOf(host: Host, people: readonly Pictured[]): Promise<ReadonlyMap<string, string>> {
  if (people.length === 0) return new Map();
  const { userProfiles } = await host.ask(
    Profile.getUsersAvatarList,
    people.map(({ userId, avatarImageCustom, photoUrl }) => ({ userId, iconIdx: avatarImageCustom, socialPhotoUrl: photoUrl })),
  );
  return new Map(userProfiles.map(({ userId, avatarUrl }) => [userId, avatarUrl ?? '']));
}

type Someone = Pick<ClanMemberDto, 'userId' | 'userInfo'> & Partial<ClanMemberDto>;
async function usersOf(host: Host, people: readonly Someone[]): Promise<ClanUserModel[]> {
  const avatars = await avatarsOf(
    host,
    people.map(({ userId, userInfo }) => ({ ...userInfo!, userId })),
  );
  return people.map(({ userId: id, userInfo, role = 'GUEST', points = 0, online = false }) => ({
    id,
    name: userInfo!.name,
    avatarUrl: avatars.get(id) ?? '',
    role,
    points,
    isOnline: online,
  }));
}

/** The members of a clan; without the clan's own name and crest, which `getClanInfo` adds. */
export async function getClanUserList(host: Host, clanId: string): Promise<ClanUserListModel> {
  log.debug('Clans: get ClanUserListDto data');
  const failed = 'Clans: can not get ClanUserListDto data';
  const answer = await orFailed(host, host.ask(ClansServer.members, { clanId }), failed);
  if (!answer) return ClanUserListModel.WITH_ERROR;
  const { members } = answer;
  if (!members) log.error(failed);
  else if (members.some(({ userInfo }) => !userInfo)) log.error('clanMembersDto.members have member without name.');
  else return { ...ClanUserListModel.EMPTY, id: clanId, users: await usersOf(host, members) };
  return ClanUserListModel.WITH_ERROR;
}

/** The same for who only wants to know the people; none where the server doesn't tell. */
export const getClanUsers = async (host: Host, clanId: string): Promise<{ userId: string; name: string; avatarUrl: string }[]> =>
  (await getClanUserList(host, clanId)).users.map(({ id, name, avatarUrl }) => ({ userId: id, name, avatarUrl }));

/** Who asks to be let into the clan that the player leads. */
export const getJoinRequests = async (host: Host): Promise<ClanUserModel[]> =>
  usersOf(host, (await host.ask(ClansServer.joinRequests)).users);

export async function getClanInfoList(host: Host, clanIds: readonly string[]): Promise<ClanListModel> {
  log.debug('Clans: get ClanDto[] data');
  const clans = await orFailed(host, host.ask(ClansServer.clans, { clanIds: [...clanIds] }), 'Clans: can not get ClanDto[] data');
  if (!clans) return ClanListModel.WITH_ERROR;
  const [logos, statuses] = await Promise.all([host.attempt(host.ask(clanLogos)), getUserClanStatuses(host)]);
  if (!logos || statuses === UserClanStatusesModel.withError) return ClanListModel.WITH_ERROR;
  return { clans: clans.map((clan) => buildClanModel(clan, logoIn(logos, clan.avatarId), joinStateOf(statuses, clan.clanId))) };
}

/** Makes a model of what the server has answered, and tells everybody of it. */
export async function modelOf(host: Host, clan: ClanDto): Promise<ClanModel> {
  const [logos, statuses] = await Promise.all([logosOrNone(host), getUserClanStatuses(host)]);
  const model = buildClanModel(clan, logoIn(logos, clan.avatarId), joinStateOf(statuses, clan.clanId));
  host.publish(Clans.clanModelChanged, { clan: model, statuses });
  return model;
}

async function loadClan(host: Host, clanId: string): Promise<ClanModel> {
  log.debug("Clans: get 'user clan data' request");
  const said = '_clansApi.GetClanInfo(clanId) return error.';
  const answer = await orFailed(host, host.ask(safe(ClansServer.clan), { clanId }), said, 'WARN');
  if (!answer) return ClanModel.WITH_ERROR;
  if (!answer.isSuccess) return ClanModel.CLAN_NOT_FOUND;
  if (answer.data) return modelOf(host, answer.data);
  log.error('Clans: data is null');
  return ClanModel.WITH_ERROR;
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

async function leave(session: Host): Promise<unknown> {
  log.debug('Clans: leave clan request');
  const done = await session.ask(ClansServer.leave).finally(() => session.get(statusesRefresh).forget()); // perhaps only the answer is lost
  const kept = session.get(userClanStatuses);
  const before = kept.isKnown ? kept.value : UserClanStatusesModel.empty;
  kept.set(UserClanStatusesModel.empty); // an answer from before has nothing to say any more
  session.publish(Clans.statusesChanged, { statuses: UserClanStatusesModel.empty, before });
  session.publish(Clans.userInfoChanged);
  return done;
}
/** The player has left even if the screen closes before the answer comes. */
export const leaveClan = (host: Host): Promise<unknown> => host.wait(leave(host.get(Session)));

export async function findClansIds(host: Host, name: string, offset: number): Promise<ClanIdsPage> {
  log.debug('Clans: get ClanIds data from matching service');
  const page = await orFailed(host, host.ask(ClansServer.find, { name, offset }), 'Clans: Get ClanIds data from matching service failed.');
  return page ?? ClanIdsPage.withError;
}
