import { ILauncher } from '../../../net/launcher.ts';
import type { ConnectablePlatform } from '../../../net/login/connect.ts';
import { IGameSession } from '../../../net/session.ts';
import { isServed, request, topic } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';

export interface Reminder {
  /** As the player reads them. */
  readonly titleLines: readonly [string, string];
  readonly mascotType: 'Phone' | 'Gift';
  /** What analytics calls the occasion. */
  readonly analyticsContent: string;
}

/** The logins that keep a player's game safe. */
export const Account = topic('GB.Account', {
  /** Shows how the player is logged in, and what else they can connect. */
  open: request('OpenAccount'),
  /** If it works the game begins anew, so whoever gets an answer knows that it has not. */
  connect: request<{ platform: ConnectablePlatform; source?: string }>('ConnectAccount'),
  /** Asks the player to save their game by one of the logins. Answers whether there was one to offer. */
  remind: request<Reminder, boolean>('ShowAccountReminder', false),
});

/** When `remind` has last asked, whoever wanted it: two reminders in a row would only be a nuisance. */
export const lastReminder = perSession(() => ({ at: -Infinity }));

/** The logins that the edition has and the player may still connect. Where there are none, nothing may invite to it. */
export function connectablePlatforms(host: Host): ConnectablePlatform[] {
  if (!isServed(host, Account.open)) return [];
  const { loginMode } = host.get(IGameSession);
  const isAllowed = (platform: ConnectablePlatform) =>
    platform === 'FACEBOOK' ? loginMode.supportsFbConnect : platform !== 'HUBSIGN' || loginMode.supportsEmailConnect;
  return host
    .get(ILauncher)
    .platforms()
    .filter((platform) => platform !== loginMode.socialPlatform && isAllowed(platform));
}

export const SocialNetwork = topic('SOCIAL_NETWORK', {
  /** Asks the player to let the game see their friends, unless they do already. Answers whether they do now. */
  acquireFriendsPermission: request<void, boolean>('AcquireAndUpdateFriendsPermission', false),
  hasFriendsPermission: request<void, boolean>('HasFriendsPermission', false),
});
