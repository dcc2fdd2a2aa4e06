import type { Host } from '../runtime/host.ts';
import { provide } from '../runtime/inject.ts';
import { Category, logger } from '../runtime/log.ts';
import { flag, int, maybe, must, type Of, oneOf, text } from '../runtime/record.ts';
import { IRequestConveyor, post, Refused, server } from '../runtime/server.ts';
import { Conveyor } from '../runtime/server/conveyor.ts';
import { IDynamicConfig } from '../runtime/settings.ts';
import { attributionOf } from './attribution.ts';
import { type Credentials, IDevice } from './device.ts';
import type { SocialPlatform } from './login-modes.ts';
import { refusals } from './refusals.ts';
import { devHubsignToken, hasAccount, register, type Tokens } from './registration.ts';

const log = logger('LoginFlow', Category.APPLICATION);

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
const LoginAnswer = {
  user_id: must(text),
  session_id: must(text),
  session_token: text,
  is_associated: flag,
  /** NEW: made by this very login. UNPLAYED: no coin has come or gone since. */
  user_registration_state: oneOf('PLAYED', 'UNPLAYED', 'NEW'),
};
export type LoginAnswer = Of<typeof LoginAnswer>;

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
  { login: post('login', Login, LoginAnswer), register: post('login', Login, {}), merge: post('association', Association, {}) },
  'MAIN',
);

/** A player whom the server has let in. */
export interface Entered extends LoginAnswer {
  /** They have just been registered. */
  readonly isNew: boolean;
  /** As the platform of their login knows them; empty for guests. */
  readonly userSnId: string;
}

/** Logs the player in as their device says, and makes them a player if the server does not know them. */
export const enter = (host: Host): Promise<Entered> =>
  withoutSession(host, (me) => (hasAccount(me.get(IDevice).loginMode) ? enterWithAccount(me) : enterAsGuest(me)));

/** Another session for somebody who has had one. */
export const enterAgain = (host: Host, userSnId: string, asksPlatform: boolean): Promise<LoginAnswer> =>
  withoutSession(host, async (me) => {
    const { loginMode, credentials } = me.get(IDevice);
    if (!hasAccount(loginMode)) return standaloneLogin(me);
    return socialLogin(me, await register(me, loginMode, { ...credentials, userId: userSnId }, asksPlatform));
  });

/** Only a server that does not know the guest makes them a new player. */
async function enterAsGuest(host: Host): Promise<Entered> {
  log.info('Starting SA login');
  try {
    return { ...(await standaloneLogin(host)), isNew: false, userSnId: '' };
  } catch (error) {
    if (!(error instanceof Refused && error.code === refusals.unknownAccount)) throw error;
    log.info(`Failed to Login as SA user: ${error.message}`); // nobody has played on this device before
  }
  await host.ask(AccountServer.register, guestOf(host, 'SA_REGISTER'));
  return { ...(await standaloneLogin(host)), isNew: true, userSnId: '' };
}

/**
 *   platform's word ─▶ account service ─▶ game server ─▶ has played before ─────────────────▶ in
 *                                              └─▶ has not ─▶ merge with who played here ─▶ log in again
 */
async function enterWithAccount(host: Host): Promise<Entered> {
  log.info('Getting SN state');
  const { loginMode, credentials = {} } = host.get(IDevice);
  const needsToken = loginMode.socialPlatform === 'HUBSIGN' && !credentials.hubsignAccessToken;
  const tokens = await register(host, loginMode, needsToken ? { hubsignAccessToken: await devHubsignToken(host) } : credentials);
  const first = await socialLogin(host, tokens);
  const state = first.user_registration_state;
  if (state === 'PLAYED') return { ...first, isNew: false, userSnId: tokens.socialUserId };
  await merge(host, first, tokens);
  const last = await socialLogin(host, tokens);
  return { ...last, isNew: state === 'NEW' && last.user_id === first.user_id, userSnId: tokens.socialUserId };
}

const standaloneLogin = (host: Host) => host.ask(AccountServer.login, guestOf(host, 'SA_LOGIN'));
const guestOf = (host: Host, cmd: 'SA_LOGIN' | 'SA_REGISTER') => ({ ...about(host), cmd, footprint: host.get(IDevice).footprint });

function socialLogin(host: Host, { socialUserId, sessionToken }: Tokens): Promise<LoginAnswer> {
  const { loginMode, credentials: { hubsignAccessToken, facebookAccessToken } = {} } = host.get(IDevice);
  const own =
    loginMode.socialPlatform === 'HUBSIGN'
      ? ({ cmd: 'HUBSIGN_LOGIN_REGISTER', accessMode: 'HUBSIGN_CONNECTED', hubsign_access_token: hubsignAccessToken } as const)
      : ({ cmd: 'LOGIN_REGISTER', gstid_c: 0, gstid: 0, user_sn_id: socialUserId, access_token: facebookAccessToken } as const);
  const request = { ...about(host), ...own, session_token: sessionToken };
  return host.ask(AccountServer.login, request);
}

function about(host: Host) {
  const { facts, clientType, version } = host.get(IDevice);
  return { ...facts, ...attributionOf(host), client_type_id: clientType, app_version: version, nocache: Date.now() };
}

/** Whether there is anybody to merge with, the server decides. */
async function merge(host: Host, { session_id, user_id }: LoginAnswer, { socialUserId }: Tokens): Promise<void> {
  const { loginMode, credentials = {}, facts, footprint } = host.get(IDevice);
  const platform = loginMode.socialPlatform as keyof typeof accountTypes & SocialPlatform;
  const target = { target_account_type: accountTypes[platform], target_id: socialUserId, access_token: credentials.facebookAccessToken };
  const device = { device: facts['device'], udid: facts['udid'], guid: footprint };
  await host.ask(AccountServer.merge, { cmd: 'ASSOCIATION', session_id, user_id, ...target, ...device, ...before(platform, credentials) });
}

/** As whom the player has played here until now. */
function before(platform: SocialPlatform, { hubsignAccessToken, email, gbidToken }: Credentials) {
  if (hubsignAccessToken && platform !== 'HUBSIGN') return { account_type: accountTypes.HUBSIGN, hubsign_access_token: hubsignAccessToken };
  if (email || gbidToken) return { account_type: accountTypes.EMAIL, email: email ?? '', footprint: gbidToken ?? '' };
  return { account_type: accountTypes.STANDALONE };
}

/** For calls that must not depend on the player's session, since they are about to get one. */
async function withoutSession<R>(host: Host, work: (me: Host) => Promise<R>): Promise<R> {
  const conveyor = new Conveyor({ config: host.get(IDynamicConfig), headers: host.get(IDevice).headers });
  const me = host.open('Unwired', [provide(IRequestConveyor, () => conveyor)]);
  try {
    return await work(me);
  } finally {
    me.end();
  }
}
