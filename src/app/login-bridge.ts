/** How the game reaches the logins, which belong to the scripts before it or to the page around it. */

import type { LoginKind } from '../native/editions.ts';
import type { Credentials } from '../net/device.ts';
import { ILauncher, type Launcher, noLauncher } from '../net/launcher.ts';
import type { ConnectablePlatform } from '../net/login/connect.ts';
import { provide } from '../runtime/inject.ts';

declare global {
  interface Window {
    /** A page that can get a token without leaving asks `confirm` first, and goes on with that account only after a yes. */
    loginToHubsign?(confirm?: (accessToken: string) => Promise<boolean>): unknown;
  }
}

export const credentials = (): Credentials => ({
  userId: app_vars.user_sn_id,
  name: app_vars.social_name,
  firstName: app_vars.social_first_name,
  lastName: app_vars.social_last_name,
  pictureUrl: app_vars.social_picture_url,
  facebookAccessToken: app_vars.social_access_token,
  facebookOpenIdToken: app_vars.social_auth_token,
  facebookSignedRequest: app_vars.signed_request,
  identityToken: app_vars.identity_token,
  usesAuthCode: app_vars.apple_sign_in_use_authcode,
  authCode: app_vars.google_auth_code ?? app_vars.auth_code,
  hubsignAccessToken: app_vars.hsid_access_token,
  email: app_vars.email,
  gbidToken: app_vars.gbid_token,
});

export const loginKinds = {
  FACEBOOK: 'facebook',
  APPLE_SIGN_IN: 'apple',
  GOOGLE_PLAY_GAMES: 'google',
  STANDALONE: 'guest',
} as const satisfies Partial<Record<ConnectablePlatform, LoginKind>>;

export const logins: Pick<Launcher, 'platforms' | 'connect'> = {
  platforms: () => [
    ...(Object.keys(loginKinds) as (keyof typeof loginKinds)[]).filter(
      (platform) => window.isLoginOffered?.(loginKinds[platform]) ?? (platform === 'FACEBOOK' && window.connectToSN),
    ),
    ...(window.loginToHubsign ? (['HUBSIGN'] as const) : []),
  ],
  async connect(platform, confirm = async () => true) {
    try {
      if (platform === 'HUBSIGN') await window.loginToHubsign?.((hubsignAccessToken) => confirm({ hubsignAccessToken }));
      else if (window.connectTo) await window.connectTo(loginKinds[platform], () => confirm(credentials()));
      else if (platform === 'FACEBOOK') await window.connectToSN?.();
    } catch (error) {
      if ((error as Error | undefined)?.name !== 'Cancelled') throw error; // by its name: the class is another script's
    }
  },
};

/** For a page that starts the game by itself, and has nothing to offer but its logins. */
export const pageLauncher = provide(ILauncher, () => ({ ...noLauncher, ...logins }));
