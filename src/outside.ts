/** The game's side of all that the scripts before it, and the page around it, have and want to hear. */
import type { Credentials } from './net/device.ts';
import type { SocialPlatform } from './net/login-modes.ts';
import type { Outside } from './net/outside.ts';
import type { Scope } from './runtime/inject.ts';
import { ExternalApi } from './shell/external-api.ts';

declare global {
  /** A page that shows the game may have these. */
  interface Window {
    loginCompleted?(isIn: boolean, userId?: string, sessionId?: string): void;
    loginToHubsign?(): void;
  }
}

export const credentials = (): Credentials => ({
  userId: app_vars.user_sn_id,
  name: app_vars.social_name,
  firstName: app_vars.social_first_name,
  lastName: app_vars.social_last_name,
  facebookAccessToken: app_vars.social_access_token,
  facebookOpenIdToken: app_vars.social_auth_token,
  identityToken: app_vars.identity_token,
  usesAuthCode: app_vars.apple_sign_in_use_authcode,
  authCode: app_vars.google_auth_code ?? app_vars.auth_code,
  hubsignAccessToken: app_vars.hsid_access_token,
  email: app_vars.email,
  gbidToken: app_vars.gbid_token,
});

const call = (name: string, detail?: object) => void document.dispatchEvent(new CustomEvent(name, { detail }));

const connects: Readonly<Partial<Record<SocialPlatform, () => unknown>>> = {
  FACEBOOK: () => window.connectToSN?.(),
  APPLE_SIGN_IN: () => window.connectToAppleAsync?.(),
  HUBSIGN: () => window.loginToHubsign?.(),
};

export const outside = (app: Scope): Outside => ({
  loginCompleted(player) {
    window.loginCompleted?.(player !== undefined, player?.userId, player?.sessionId);
    if (player) call('crashContextUpdated', { userId: player.userId, sessionId: player.sessionId });
  },
  connect: async (platform) => void (await connects[platform]?.()),
  logOut: () => app.get(ExternalApi).logOut(),
});
