/** What the feature has learnt since its screen has opened. Each question is asked once. */

import { socialNetwork } from '../../../net/facebook/social-network.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { type BringBackFriendUserStatus, statusOf } from './api.ts';
import { buildDormantProgress, type DormantProgressModel, noProgress } from './model.ts';
import { BringBackFriendServer, type InviterInfo } from './server.ts';

const fresh = () => ({
  status: 'Unknown' as BringBackFriendUserStatus,
  progress: noProgress,
  inviter: undefined as InviterInfo | undefined,
  hasFriendsPermission: false,
});
export const states = perSession(() => new Observable(fresh()));
export const resetStates = (host: Host): void => void (host.get(states).value = fresh());

const keep = (host: Host, learnt: Partial<ReturnType<typeof fresh>>) => {
  host.get(states).value = { ...host.get(states).value, ...learnt };
};

export async function userStatus(host: Host): Promise<BringBackFriendUserStatus> {
  const { status: known } = host.get(states).value;
  if (known !== 'Unknown') return known;
  const status = statusOf((await host.ask(BringBackFriendServer.status)).status);
  keep(host, { status });
  return status;
}

export async function userProgress(host: Host): Promise<DormantProgressModel> {
  const { progress: known } = host.get(states).value;
  if (known !== noProgress) return known;
  const progress = buildDormantProgress(await host.ask(BringBackFriendServer.progress));
  keep(host, { progress });
  return progress;
}

/** Without an answer nobody is named. */
export async function inviterInfo(host: Host): Promise<InviterInfo | undefined> {
  const inviter = await host.attempt(host.ask(BringBackFriendServer.inviterInfo));
  if (inviter) keep(host, { inviter });
  return inviter;
}

/** Asked again until the player lets the game see their friends. */
export async function friendsPermission(host: Host): Promise<boolean> {
  const isGranted =
    host.get(states).value.hasFriendsPermission ||
    ((await host.attempt(host.get(socialNetwork)?.has('USER_FRIENDS') ?? Promise.resolve(false))) ?? false);
  keep(host, { hasFriendsPermission: isGranted });
  return isGranted;
}
