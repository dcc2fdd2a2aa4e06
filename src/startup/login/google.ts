/*
 * Offers and performs the login with Google Play Games. `prepareGoogle` must run first: it sets
 * the two module flags that the offer, the login and the sign-in read, and until then both are
 * false. A new login yields a server auth code in `app_vars`, after which the player's id and name
 * are fetched as an extra whose failure doesn't undo the login.
 */
import { ask, type Pairs, plugin, tryToAsk } from '../../native/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { configFlag, configNumber } from '../late/configuration.ts';
import { type StartEvent, track } from '../services/analytics.ts';
import { storedRoll } from '../services/stored.ts';
import { Cancelled } from './cancelled.ts';

const log = logger('GooglePlayGames', Category.SOCIAL);

const bucketKey = 'gpg_rollout_bucket';

/** Switched on for a share of all devices. */
function isInRollout(): boolean {
  const share = configNumber('google_play_games:enabled_percentage');
  // Returns before drawing a roll, so a device gets no bucket here while the feature is off or its
  // share is 0.
  if (!configFlag('google_play_games:enabled') || !share) return false;
  return storedRoll(bucketKey, () => Math.floor(Math.random() * 100)) <= share;
}

let isEnabled = false;
let isAvailable = false;
export const isGoogleOffered = (): boolean => isEnabled && isAvailable;

export async function prepareGoogle(): Promise<void> {
  isEnabled = isInRollout();
  // No answer from the plugin counts as not available.
  isAvailable = (await tryToAsk('googlePlayGames', (plug) => plug.isAvailable())) ?? false;
  track('GPG_STATUS', {
    has_plugin: plugin('googlePlayGames') !== undefined,
    google_play_services_available: isAvailable,
    enabled_by_config: isEnabled,
    settings_enabled: isGoogleOffered(),
    rollout_bucket: localStorage.getItem(bucketKey) ?? 'null',
  });
}

/** Tells analytics how a step went. */
async function told<T>(event: StartEvent & `GPG_${string}`, step: () => Promise<T>, fields: (answer: T) => Pairs): Promise<T> {
  // The fields are built inside the try as well, so an answer they can't be read from is also
  // reported as an error. The error is passed on, and the caller decides whether it matters.
  try {
    const answer = await step();
    track(event, fields(answer));
    return answer;
  } catch (error) {
    track(`${event}_ERROR` as StartEvent, { error });
    throw error;
  }
}

/** Logs the player in. One who was logged in the last time needs no new code. */
export async function google(wasUsedLast: boolean): Promise<void> {
  if (!isEnabled) throw new Error('GooglePlayGames is not enabled by config');
  if (!wasUsedLast) app_vars.google_auth_code = await signIn();
  // Reached only by a returning player, since `signIn` throws when the service is unavailable.
  // They go on without a fresh id or name.
  if (!isAvailable) return;
  try {
    const { playerId, displayName } = await told(
      'GPG_CURRENT_PLAYER',
      async () => (await ask('googlePlayGames', (plug) => plug.getCurrentPlayer()))!,
      ({ playerId, displayName }) => ({ player_id: playerId, display_name: displayName }),
    );
    Object.assign(app_vars, { user_sn_id: playerId, social_name: displayName });
  } catch (error) {
    log.warn('The player stays without their name', error);
  }
}

/** The code with which our server asks Google who the player is. */
async function signIn(): Promise<string> {
  const plug = plugin('googlePlayGames');
  if (!plug || !isAvailable) throw new Error('GooglePlayGames is not initialized');
  const asField = (isIn: boolean | undefined) => ({ is_authenticated: isIn });
  // The sign-in is asked for only when the player is not already authenticated.
  const isIn =
    (await told('GPG_IS_AUTHENTICATED', () => ask('googlePlayGames', () => plug.isAuthenticated()), asField)) ||
    (await told('GPG_SIGN_IN', () => plug.signIn(), asField));
  // The message is replaced, but the error remains a `Cancelled`, so it is still recognised by its
  // type.
  if (!isIn) throw Object.assign(new Cancelled('Google Play Games'), { message: 'not authenticated' });
  const { authCode } = await told(
    'GPG_SERVER_SIDE_ACCESS',
    () => plug.requestServerSideAccess({ forceRefreshToken: false, scopes: ['EMAIL'] }),
    ({ authCode, grantedScopes }) => ({ auth_code: masked(authCode), granted_scopes: grantedScopes.join(',') }),
  );
  return authCode;
}

/**
 * Keeps the first four and last three characters for analytics: a code of 20 becomes 4 characters,
 * 13 stars and 3 characters. `Math.max` is needed because `repeat` throws on a negative count.
 */
const masked = (code: string) => code.slice(0, 4) + '*'.repeat(Math.max(0, code.length - 7)) + code.slice(-3);
