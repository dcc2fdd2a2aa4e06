import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { must, text } from '../../runtime/record.ts';
import { post, Refused, server } from '../../runtime/server.ts';
import { config } from '../../runtime/settings.ts';
import { toClientTypeName } from '../client-types.ts';
import { type Credentials, IDevice } from '../device.ts';
import type { LoginMode, SocialPlatform } from '../login-modes.ts';
import { clientTypeOf } from '../platforms.ts';
import {
  AppleService,
  atAccountService,
  FacebookService,
  GoogleService,
  HubsignService,
  StandaloneService,
  UserService,
} from './account-service.ts';
import { isAboutRequest, refusals } from './refusals.ts';
import { installationToken, keepTokens, LoginSettings, type Tokens } from './settings.ts';

const log = logger('Registration', Category.SOCIAL);

/** Apple gives a token and a code; with the code the token stays behind. */
export const appleProof = ({ usesAuthCode, identityToken, authCode }: Credentials) => ({
  identityToken: (!usesAuthCode && identityToken) || null,
  authorizationCode: authCode ?? null,
});

const registrations: Readonly<Partial<Record<SocialPlatform, (host: Host, credentials: Credentials) => Promise<Tokens>>>> = {
  FACEBOOK(host, { facebookAccessToken = null, facebookOpenIdToken = null, facebookSignedRequest }) {
    if (host.get(IDevice).edition !== 'web') return host.ask(FacebookService.register, { facebookAccessToken, facebookOpenIdToken });
    return facebookSignedRequest
      ? host.ask(FacebookService.registerSigned, { facebookSignedRequest, facebookAccessToken })
      : host.ask(FacebookService.registerOnWeb, { facebookAccessToken, facebookOpenIdToken: null });
  },
  APPLE_SIGN_IN(host, credentials) {
    const { usesAuthCode, firstName = null, lastName = null } = credentials;
    const method = usesAuthCode ? AppleService.registerByCode : AppleService.registerByToken;
    return host.ask(method, { ...appleProof(credentials), firstName, lastName });
  },
  GOOGLE_PLAY_GAMES: (host, { authCode = null }) => host.ask(GoogleService.register, { authCode }),
  HUBSIGN: (host, { hubsignAccessToken = null }) => host.ask(HubsignService.register, { accessToken: hubsignAccessToken }),
};

/** Somebody vouches for such a player; for the others only their device does. */
export const hasAccount = ({ socialPlatform }: LoginMode): boolean => socialPlatform in registrations;

async function registerGuest(host: Host): Promise<Tokens> {
  const device = host.get(IDevice);
  const [guid, udid, installation] = [device.footprint, String(device.facts['udid'] ?? ''), installationToken(host)];
  const { registerPhone, migratePhone } = StandaloneService;
  const phone = device.isMigrationRegistrationEnabled ? migratePhone : registerPhone;
  const ask = {
    mobile: () => host.ask(phone, { installationToken: installation.value, guid, udid, deviceIds: device.ids }),
    desktop: () =>
      host.ask(StandaloneService.registerDevice, { clientTypeName: toClientTypeName(clientTypeOf(device, 'STANDALONE')), udid, guid }),
    web: () => host.ask(StandaloneService.registerWebGuest, { installationToken: installation.value, guid }),
  };
  const answer = await ask[device.edition]();
  if (answer.installationToken) installation.value = answer.installationToken;
  return answer;
}

/**
 * The tokens of the player's account, or of their device. What the platforms give is good for a short time or for one use,
 * so who was here before shows their refresh token first, unless `asksPlatform`.
 */
export async function register(host: Host, mode: LoginMode, credentials: Credentials, asksPlatform = false): Promise<Tokens> {
  const tokens = await atAccountService(host, mode.socialPlatform, (me) => {
    const anew = () => (registrations[mode.socialPlatform] ?? registerGuest)(me, credentials);
    const refreshToken = refreshTokenOf(me, mode, credentials);
    const again = refreshToken && (() => me.ask(UserService.refresh, { refreshToken }));
    return !again ? anew() : asksPlatform ? either(anew, again) : either(again, anew);
  }).catch((error: unknown) => {
    if (mode.socialPlatform === 'FACEBOOK') log.warn('Unable to login to Facebook.', error);
    // A service without an address has not doubted anybody.
    throw hasAccount(mode) && isAboutRequest(error) && error.status > 0 && !isKnown(error) ? doubted(error) : error;
  });
  keepTokens(host, mode, tokens);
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
  first().catch((error: unknown) => (isAboutRequest(error) ? second() : Promise.reject(error)));

const isKnown = ({ code }: Refused) => Object.values<number>(refusals).includes(code);
/** Whatever the service calls it: neither their last login nor their platform's word lets the player in, so they need a new one. */
const doubted = ({ message, status, response }: Refused) =>
  new Refused('registration', status, refusals.doubted, message, undefined, response);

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
