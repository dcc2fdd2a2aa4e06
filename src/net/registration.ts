import type { Host } from '../runtime/host.ts';
import { int, maybe, must, type Of, text } from '../runtime/record.ts';
import { post, Refused, server } from '../runtime/server.ts';
import { config, savedOnDevice } from '../runtime/settings.ts';
import type { Credentials } from './device.ts';
import { type LoginMode, loginModes, type SocialPlatform } from './login-modes.ts';
import { refusals } from './refusals.ts';

const Tokens = {
  socialUserId: must(text),
  /** Lets the player into the game server. */
  sessionToken: must(text),
  /** Brings another one, without a word of the platform. */
  refreshToken: must(text),
};
export type Tokens = Of<typeof Tokens>;
const Apple = { identityToken: maybe(text), authorizationCode: maybe(text), firstName: maybe(text), lastName: maybe(text) };

/** The account service: it asks the platforms whether the player is who they say. */
export const RegistrationServer = server('stage_data:user_service_path', {
  facebook: post('facebook/registration', { facebookAccessToken: maybe(text), facebookOpenIdToken: maybe(text) }, Tokens),
  appleToken: post('apple/registration/identitytoken', Apple, Tokens),
  appleCode: post('apple/registration/authorizationcode', Apple, Tokens),
  google: post('google/registration', { authCode: maybe(text) }, Tokens),
  hubsign: post('hubsign/registration', { accessToken: maybe(text) }, Tokens),
  refresh: post('refresh', { refreshToken: must(text) }, Tokens),
});

const registrations: Readonly<Partial<Record<SocialPlatform, (host: Host, credentials: Credentials) => Promise<Tokens>>>> = {
  FACEBOOK: (host, { facebookAccessToken, facebookOpenIdToken }) =>
    host.ask(RegistrationServer.facebook, { facebookAccessToken, facebookOpenIdToken }),
  APPLE_SIGN_IN: (host, { usesAuthCode, identityToken, authCode: authorizationCode, firstName, lastName }) =>
    usesAuthCode
      ? host.ask(RegistrationServer.appleCode, { identityToken: undefined, authorizationCode, firstName, lastName })
      : host.ask(RegistrationServer.appleToken, { identityToken, authorizationCode, firstName, lastName }),
  GOOGLE_PLAY_GAMES: (host, { authCode }) => host.ask(RegistrationServer.google, { authCode }),
  HUBSIGN: (host, { hubsignAccessToken }) => host.ask(RegistrationServer.hubsign, { accessToken: hubsignAccessToken }),
};

/** Somebody vouches for such a player; for the others only their device does. */
export const hasAccount = ({ socialPlatform }: LoginMode): boolean => socialPlatform in registrations;

/** What logins other than a guest's keep on the device, to need no password at the next start. */
const LoginSettings = savedOnDevice({
  'Authentication.RefreshToken': maybe(text),
  'Authentication.SessionToken': maybe(text),
  'Authentication.LastRegistrationMode': int,
  'Authentication.LastSocialUserId': maybe(text),
});

function keep(host: Host, mode: LoginMode, tokens?: Tokens): void {
  Object.assign(host.get(LoginSettings), {
    'Authentication.RefreshToken': tokens?.refreshToken,
    'Authentication.SessionToken': tokens?.sessionToken,
    'Authentication.LastRegistrationMode': mode.id,
    'Authentication.LastSocialUserId': tokens?.socialUserId,
  });
}
export const forgetTokens = (host: Host): void => keep(host, loginModes.NONE);

/**
 * The tokens of the player's account. What the platforms give them is good for a short time or for one use,
 * so who was here before shows their refresh token first, unless `asksPlatform`.
 */
export async function register(host: Host, mode: LoginMode, credentials: Credentials, asksPlatform = false): Promise<Tokens> {
  const anew = () => registrations[mode.socialPlatform]!(host, credentials);
  const refreshToken = refreshTokenOf(host, mode, credentials);
  const again = refreshToken && (() => host.ask(RegistrationServer.refresh, { refreshToken }));
  const tokens = await (!again ? anew() : asksPlatform ? either(anew, again) : either(again, anew));
  keep(host, mode, tokens);
  return tokens;
}

/** None if it might be that of somebody else who has played on this device. */
function refreshTokenOf(host: Host, mode: LoginMode, { userId, ...shown }: Credentials): string | undefined {
  const last = host.get(LoginSettings);
  const isSame = userId
    ? userId === last['Authentication.LastSocialUserId']
    : !Object.values(shown).some((each) => typeof each === 'string');
  return isSame && mode.id === last['Authentication.LastRegistrationMode'] ? last['Authentication.RefreshToken'] : undefined;
}

const either = (first: () => Promise<Tokens>, second: () => Promise<Tokens>) =>
  first().catch((error: unknown) => (error instanceof Refused && error.code === refusals.doubted ? second() : Promise.reject(error)));

const Stage = config({ 'custom:hubsign_refresh_stage_url': text, 'custom:refresh_token': text });
const Refresh = { refresh_token: text, grant_type: text, client_id: text };
const StageServer = server(
  'custom:hubsign_refresh_stage_url',
  { token: post('token', Refresh, { access_token: must(text) }, { isRepeatable: true, isInQuery: true }) },
  'SIMPLE',
);

/** Developers' stages have no page that logs them in; their configuration does it. */
export async function devHubsignToken(host: Host): Promise<string | undefined> {
  const { 'custom:hubsign_refresh_stage_url': address, 'custom:refresh_token': token } = host.get(Stage);
  if (!address) return undefined;
  return (await host.ask(StageServer.token, { refresh_token: token, grant_type: 'refresh_token', client_id: 'gb' })).access_token;
}
