import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type Field, flag, int, lenient, maybe, must, num, type Of, oneOf, text } from '../../runtime/record.ts';
import { post, safe, server } from '../../runtime/server.ts';
import { type Credentials, IDevice } from '../device.ts';
import { ILauncher } from '../launcher.ts';
import type { SocialPlatform } from '../login-modes.ts';
import { identificationOf } from '../platforms.ts';
import { withoutSession } from './account-service.ts';
import { attributionOf } from './attribution.ts';
import { isAboutRequest, refusals } from './refusals.ts';
import { devHubsignToken, hasAccount, register } from './registration.ts';
import { lastHubsignToken, Logins, saveHubsignToken, type Tokens } from './settings.ts';

const log = logger('LoginFlow', Category.APPLICATION);
const accountLog = logger('LoginFlow', Category.APPLICATION | Category.SOCIAL | Category.API);

/** How the server numbers the kinds of accounts. */
export const accountTypes = {
  STANDALONE: 1,
  FACEBOOK: 2,
  EMAIL: 3,
  HUBSIGN: 4,
  APPLE_SIGN_IN: 13,
  GOOGLE_PLAY_GAMES: 14,
} as const;

/** Beside these, a login tells the device's facts and where the player came from. */
const Login = {
  cmd: oneOf('SA_LOGIN', 'SA_REGISTER', 'LOGIN_REGISTER', 'HUBSIGN_LOGIN_REGISTER'),
  client_type_id: int,
  app_version: text,
  nocache: int,
};
/** A Unix time in ms. It may come in seconds: as ms they would all lie in 1970, long before the game. */
const unixTime: Field<number> = (raw, at) => {
  const told = num(raw, at);
  return told < 1e11 ? told * 1000 : told;
};
const LoginResponse = {
  user_id: must(text),
  session_id: must(text),
  session_token: lenient(text),
  user_signature: lenient(text),
  is_associated: lenient(flag),
  /** NEW: made by this very login. UNPLAYED: no coin has come or gone since. Other texts, or none, say nothing. */
  user_registration_state: lenient(text),
  installation_ts: lenient(unixTime),
  sp: lenient(num),
  user_tier: lenient(int),
  pxs_state: lenient(flag),
  status_bonus: lenient(num),
  session_type: lenient(int),
  welcome_bonus: lenient(num),
};
export type LoginResponse = Of<typeof LoginResponse>;

/** The account of the session, the target, goes on with the player of another one. */
const Association = {
  cmd: oneOf('ASSOCIATION'),
  session_id: must(text),
  user_id: must(text),
  target_account_type: must(int),
  target_id: must(text),
  access_token: maybe(text),
  account_type: must(int),
};

export const AccountServer = server(
  'stage_data:main_server_path',
  {
    login: post('login', Login, LoginResponse, { isForm: true }),
    register: post('login', Login, {}, { isForm: true }),
    merge: post('association', Association, {}, { isForm: true }),
  },
  'MAIN',
);

/** A player whom the server has let in. */
export interface Entered extends LoginResponse {
  /** They have just been registered. */
  readonly isNew: boolean;
  /** As the platform of their login knows them; empty for guests. */
  readonly userSnId: string;
  /** Their account had a game of its own, so that the guest who played here until now stays behind. */
  readonly hasLeftGuest?: boolean;
}

/** Logs the player in as their device says, and makes them a player if the server does not know them. */
export const enter = (host: Host): Promise<Entered> =>
  withoutSession(host, (me) => (hasAccount(me.get(IDevice).loginMode) ? loginWithAccount(me) : loginWithStandalone(me)));

/** Another session for somebody who has had one. */
export const enterAgain = (host: Host, userSnId: string, asksPlatform: boolean): Promise<LoginResponse> =>
  withoutSession(host, async (me) => {
    const { loginMode } = me.get(IDevice);
    if (!hasAccount(loginMode)) return standaloneLogin(me);
    const credentials = await credentialsOf(me);
    return socialLogin(me, await register(me, loginMode, { ...credentials, userId: userSnId }, asksPlatform), credentials);
  });

async function loginWithStandalone(host: Host): Promise<Entered> {
  log.info('Starting SA login');
  try {
    return { ...(await standaloneLogin(host)), isNew: false, userSnId: '' };
  } catch (error) {
    if (!isAboutRequest(error)) throw error; // nobody has said that the guest is unknown
    const isUnknown = error.code === refusals.unknownAccount;
    log.log(isUnknown ? 'INFO' : 'WARN', `Failed to Login as SA user: ${error.message}`);
    if (isUnknown) host.get(ILauncher).loginCompleted(); // the page around the game hears of both logins
  }
  await host.ask(safe(AccountServer.register, [refusals.unknownAccount]), guestOf(host, 'SA_REGISTER'));
  return { ...(await standaloneLogin(host)), isNew: true, userSnId: '' };
}

/**
 *   platform's word ─▶ account service ─▶ game server ─▶ is who played here last ─────────────────▶ in
 *                                              └─▶ is not ─▶ offer to merge with who did ─▶ log in again
 */
async function loginWithAccount(host: Host): Promise<Entered> {
  accountLog.info('Getting SN state');
  const { loginMode } = host.get(IDevice);
  const { lastLoginUserId, lastLoginWasGuest } = host.get(Logins);
  const credentials = await credentialsOf(host);
  const tokens = await register(host, loginMode, credentials);
  const first = await socialLogin(host, tokens, credentials);
  if (loginMode.socialPlatform === 'HUBSIGN') await saveHubsignToken(host, credentials.hubsignAccessToken ?? '');
  if (first.user_id === lastLoginUserId) return { ...first, isNew: false, userSnId: tokens.socialUserId };

  const isMerged = await merge(host, first, tokens, credentials);
  const last = isMerged ? await socialLogin(host, tokens, credentials) : first;
  const isNew = first.user_registration_state === 'NEW' && last.user_id === first.user_id;
  return { ...last, isNew, userSnId: tokens.socialUserId, hasLeftGuest: lastLoginWasGuest && last.user_id !== lastLoginUserId };
}

/** Where no page has brought the token of our own account, the stage may have one, or the last login. */
async function credentialsOf(host: Host): Promise<Credentials> {
  const { loginMode, credentials = {} } = host.get(IDevice);
  if (loginMode.socialPlatform !== 'HUBSIGN' || credentials.hubsignAccessToken) return credentials;
  return { ...credentials, hubsignAccessToken: (await devHubsignToken(host)) ?? (await lastHubsignToken(host)) };
}

const standaloneLogin = (host: Host) => host.ask(AccountServer.login, guestOf(host, 'SA_LOGIN'));
const guestOf = (host: Host, cmd: 'SA_LOGIN' | 'SA_REGISTER') => ({ ...about(host), cmd, footprint: host.get(IDevice).footprint });

/** The game server asks Facebook and our own accounts by itself. For all other logins the account service vouches. */
function socialLogin(host: Host, { socialUserId, sessionToken }: Tokens, credentials: Credentials): Promise<LoginResponse> {
  const own =
    host.get(IDevice).loginMode.socialPlatform === 'HUBSIGN'
      ? ({ accessMode: 'HUBSIGN_CONNECTED', cmd: 'HUBSIGN_LOGIN_REGISTER', hubsign_access_token: credentials.hubsignAccessToken } as const)
      : ({
          gstid_c: 0,
          gstid: 0,
          cmd: 'LOGIN_REGISTER',
          user_sn_id: socialUserId,
          access_token: credentials.facebookAccessToken || sessionToken,
        } as const);
  return host.ask(AccountServer.login, { ...about(host), ...own });
}

function about(host: Host) {
  const { facts, clientType, version } = host.get(IDevice);
  const { platform = 0, tz = 0, ...others } = facts;
  return { client_type_id: clientType, platform, tz, nocache: Date.now(), ...others, app_version: version, ...attributionOf(host) };
}

/** Whether there is anybody to merge with, the server decides. If it refuses, the player has the game of their account all the same. */
async function merge(
  host: Host,
  { session_id, user_id }: LoginResponse,
  { socialUserId }: Tokens,
  credentials: Credentials,
): Promise<boolean> {
  const { loginMode, facts, footprint } = host.get(IDevice);
  const platform = loginMode.socialPlatform as keyof typeof accountTypes & SocialPlatform;
  const target = { target_account_type: accountTypes[platform], cmd: 'ASSOCIATION', device: facts['device'] } as const;
  const proof = { access_token: credentials.facebookAccessToken, target_id: socialUserId };
  const device = { ...identificationOf(host.get(IDevice)), guid: footprint };
  const asked = { ...target, ...proof, ...before(platform, credentials), session_id, user_id, ...device };
  try {
    await host.ask(AccountServer.merge, asked);
    return true;
  } catch (error) {
    if (!isAboutRequest(error)) throw error;
    accountLog.warn('What the player has played here until now is not merged with their account', error);
    return false;
  }
}

/** As whom the player has played here until now. */
function before(platform: SocialPlatform, { hubsignAccessToken, email, gbidToken }: Credentials) {
  if (hubsignAccessToken && platform !== 'HUBSIGN') return { account_type: accountTypes.HUBSIGN, hubsign_access_token: hubsignAccessToken };
  if (email || gbidToken) return { email: email ?? '', footprint: gbidToken ?? '', account_type: accountTypes.EMAIL };
  return { account_type: accountTypes.STANDALONE };
}
