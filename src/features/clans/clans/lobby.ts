/** All that a clan's own screen shows of it. */

import { IGameSession } from '../../../net/session.ts';
import { isServed } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { liveBy } from '../../../runtime/live.ts';
import { ClanDash, type ClanDashLeaderboardPlace } from '../dash/api.ts';
import { getChests } from './operations.ts';
import { ClanModel, type ClanUserModel, ClanUserListModel, ownClanOf } from './records.ts';
import { type ClanChestCycle, ClanStatusChanged } from './server.ts';
import { asMember, getClanModel, getClanUserList, getJoinRequests, getUserClanStatuses, refreshUserClanStatuses } from './service.ts';

export interface ClanLobbyModel {
  readonly clanModel: ClanModel;
  /** The last one that the server has told; `WITH_ERROR` when it never has, which is no reason to keep the player from the clan. */
  readonly clanUserListModel: ClanUserListModel;
  /** Only of the player's own clan, and while the server tells. */
  readonly chests: ClanChestCycle | undefined;
  /** Who asks to join; only captains know. */
  readonly joinRequests: readonly ClanUserModel[];
  /** While the clan dash runs. */
  readonly clanDashLeaderboard: readonly ClanDashLeaderboardPlace[] | undefined;
}

async function load(host: Host, clanId: string): Promise<ClanLobbyModel> {
  const role = getUserClanStatuses(host).then((statuses) => {
    const own = ownClanOf(statuses);
    return own.clanId === clanId ? own.userRole : 'GUEST';
  });
  const [clanModel, clanUserListModel, chests, requests, dash] = await Promise.all([
    getClanModel(host, clanId),
    getClanUserList(host, clanId),
    role.then((role) => (role === 'GUEST' ? undefined : host.attempt(asMember(host, () => getChests(host))))),
    role.then((role) => (role === 'ADMIN' ? host.attempt(getJoinRequests(host)) : undefined)),
    isServed(host, ClanDash.leaderboard) ? host.ask(ClanDash.leaderboard, { clanId }) : undefined,
  ]);
  if (clanModel === ClanModel.WITH_ERROR) throw new Error(`The server does not tell of the clan ${clanId}.`);
  const { users } = clanUserListModel;
  const isListed = users.some(({ id }) => id === host.get(IGameSession).userId);
  // A captain has let the player in, or thrown them out.
  if (users.length > 0 && isListed !== ((await role) !== 'GUEST')) host.start(refreshUserClanStatuses);
  const known = host.get(clanLobby({ clanId }));
  return {
    clanModel,
    clanUserListModel:
      clanUserListModel === ClanUserListModel.WITH_ERROR && known.isKnown ? known.value.clanUserListModel : clanUserListModel,
    chests,
    joinRequests: requests ?? [],
    clanDashLeaderboard: dash?.leaderbord,
  };
}

const freshMs = 60_000;
/** What is known of a clan shows at once, while it is asked for anew. */
export const clanLobby = liveBy({ ask: (host: Host, { clanId }: { clanId: string }) => load(host, clanId) }, ({ clanId }) => ({
  growsWithPlayer: true,
  freshUntil: () => clock.now() + freshMs, // others act, too
  follow: (now, session) =>
    session.on(ClanStatusChanged, ({ clanId: id, reason }) => id === clanId && reason !== 'KICKED_OUT' && now.renew()),
}));

/** Which points the list of members counts. */
export type ClanLeaderBoardTabType = 'CLAN_DASH' | 'CLAN_POINTS';

/** One member as the list shows them. */
export interface ClanMemberViewModel extends ClanUserModel {
  readonly isLeaderBoardParticipant: boolean;
  /** From 1; 0 for who takes no part. */
  readonly place: number;
  /** Of the chests; the clan dash shows its own elsewhere. */
  readonly rewards: ClanDashLeaderboardPlace['rewards'];
  /** Not a member yet. */
  readonly isAsking?: boolean;
}

/** The best first; of those who have earned nothing yet, admins, then in the order in which they have come. */
export function memberViewModels(model: ClanLobbyModel, tab: ClanLeaderBoardTabType): ClanMemberViewModel[] {
  // Whoever has a place takes part in the clan dash.
  const ofDash = model.clanDashLeaderboard?.map((one) => ({ ...one, isLeaderBoardParticipant: one.place > 0 }));
  const standings = new Map((tab === 'CLAN_DASH' ? ofDash : model.chests?.users)?.map((one) => [one.userId, one]));
  const members = model.clanUserListModel.users.map((user): ClanMemberViewModel => {
    const {
      place = 0,
      points = tab === 'CLAN_DASH' ? 0 : user.points,
      isLeaderBoardParticipant = false,
      rewards = [],
    } = standings.get(user.id) ?? {};
    return { ...user, points, place, isLeaderBoardParticipant, rewards: tab === 'CLAN_POINTS' && isLeaderBoardParticipant ? rewards : [] };
  });
  const isAdmin = ({ role }: ClanMemberViewModel) => Number(role === 'ADMIN');
  return members.sort((a, b) => b.points - a.points || isAdmin(b) - isAdmin(a));
}
