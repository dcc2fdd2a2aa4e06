/** What the device keeps of logins. */

import type { Host } from '../../runtime/host.ts';
import { flag, int, maybe, must, type Of, text } from '../../runtime/record.ts';
import { IAppSettingsProvider, savedOnDevice } from '../../runtime/settings.ts';
import { ILauncher } from '../launcher.ts';
import { type LoginMode, loginModes } from '../login-modes.ts';

export const Logins = savedOnDevice({
  lastLoginType: int,
  previousLoginDateTime: int,
  lastLoginDateTime: int,
  lastLoginUserId: text,
  lastLoginWasGuest: flag,
  hasUserAlreadyLoggedIn: flag,
  'SocialNetwork.Id': text,
  'SocialNetwork.Name': text,
});

/** What the account service gives for the word of a platform. */
export const Tokens = {
  socialUserId: must(text),
  /** Tells the account service and the game server who the player is. */
  sessionToken: must(text),
  /** Brings another one, without a word of the platform. */
  refreshToken: must(text),
};
export type Tokens = Of<typeof Tokens>;

export const LoginSettings = savedOnDevice({
  'Authentication.RefreshToken': maybe(text),
  'Authentication.SessionToken': maybe(text),
  'Authentication.LastRegistrationMode': int,
  'Authentication.LastSocialUserId': maybe(text),
});

export function keepTokens(host: Host, mode: LoginMode, tokens?: Tokens): void {
  Object.assign(host.get(LoginSettings), {
    'Authentication.RefreshToken': tokens?.refreshToken,
    'Authentication.SessionToken': tokens?.sessionToken,
    'Authentication.LastRegistrationMode': mode.id,
    'Authentication.LastSocialUserId': tokens?.socialUserId,
  });
}
export const forgetTokens = (host: Host): void => keepTokens(host, loginModes.NONE);

/** By which the account service knows this installation again. */
export function installationToken(host: Host): { value: string } {
  const storage = host.get(ILauncher).accountStorage ?? host.get(IAppSettingsProvider);
  return {
    get value() {
      return storage.get('installationToken') ?? '';
    },
    set value(token) {
      storage.set('installationToken', token);
    },
  };
}

const hubsignKey = 'Hubsign.LastToken';

/** The token of our own account that was used last; nothing if it is blank. One that lies in the plain settings moves to the protected ones. */
export async function lastHubsignToken(host: Host): Promise<string | undefined> {
  const plain = host.get(IAppSettingsProvider).get(hubsignKey);
  if (plain !== undefined) await saveHubsignToken(host, plain);
  return (plain ?? (await host.get(ILauncher).protectedStorage?.get(hubsignKey)))?.trim() || undefined;
}

/** The empty text forgets it. */
export async function saveHubsignToken(host: Host, token: string): Promise<void> {
  const [plain, { protectedStorage }] = [host.get(IAppSettingsProvider), host.get(ILauncher)];
  plain.set(hubsignKey, protectedStorage || !token ? undefined : token);
  await protectedStorage?.set(hubsignKey, token);
}
