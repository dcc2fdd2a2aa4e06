import { configFlag, configNumber } from '../../host/late/configuration.ts';
import { edition } from '../../host/environment.ts';
import { type Pairs, plugin } from '../../host/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type StartEvent, storedOnce, track } from '../services/analytics.ts';

const log = logger('GooglePlayGames', Category.SOCIAL);

const bucketKey = 'gpg_rollout_bucket';

/** Switched on for a share of all devices. */
function isInRollout(): boolean {
  const share = configNumber('google_play_games:enabled_percentage');
  if (!configFlag('google_play_games:enabled') || !share) return false;
  if (!Number(localStorage.getItem(bucketKey))) localStorage.removeItem(bucketKey);
  // 0 would read as missing the next time.
  return Number(storedOnce(bucketKey, () => String(Math.floor(Math.random() * 100) || Number.MIN_VALUE))) <= share;
}

let isEnabled = false;
let isAvailable = false;
export const isGoogleOffered = (): boolean => isEnabled && isAvailable;

export async function prepareGoogle(): Promise<void> {
  const plug = edition.clients.google ? plugin('googlePlayGames') : undefined;
  isAvailable = (await plug?.isAvailable().catch(() => false)) ?? false;
  isEnabled = isInRollout();
  track('GPG_STATUS', {
    has_plugin: plug !== undefined,
    google_play_services_available: isAvailable,
    enabled_by_config: isEnabled,
    settings_enabled: isGoogleOffered(),
    rollout_bucket: localStorage.getItem(bucketKey) ?? 'null',
  });
}

/** Tells analytics how a step went. */
async function told<T>(event: StartEvent & `GPG_${string}`, step: Promise<T>, fields: (answer: T) => Pairs): Promise<T> {
  try {
    const answer = await step;
    track(event, fields(answer));
    return answer;
  } catch (error) {
    track(`${event}_ERROR` as StartEvent, { error });
    throw error;
  }
}

/** Logs the player in. One who was logged in the last time needs no new code. */
export async function google(isKnown: boolean): Promise<void> {
  const plug = plugin('googlePlayGames');
  if (!isEnabled) throw new Error('Google Play Games is not enabled by config.');
  if (!isKnown) {
    if (!plug || !isAvailable) throw new Error('This device has no Google Play Games.');
    const asField = (isIn: boolean) => ({ is_authenticated: isIn });
    const isIn =
      (await told('GPG_IS_AUTHENTICATED', plug.isAuthenticated(), asField)) || (await told('GPG_SIGN_IN', plug.signIn(), asField));
    if (!isIn) throw new Error('not authenticated');
    const { authCode } = await told('GPG_SERVER_SIDE_ACCESS', plug.requestServerSideAccess(['EMAIL']), ({ authCode, grantedScopes }) => ({
      auth_code: masked(authCode),
      granted_scopes: grantedScopes.join(','),
    }));
    app_vars.google_auth_code = authCode;
  }
  try {
    const player = await told('GPG_CURRENT_PLAYER', plug!.getCurrentPlayer(), ({ playerId, displayName }) => ({
      player_id: playerId,
      display_name: displayName,
    }));
    Object.assign(app_vars, { user_sn_id: player.playerId, social_name: player.displayName });
  } catch (error) {
    log.warn('The player stays without his name', error);
  }
}

const masked = (code: string) => code.slice(0, 4) + '*'.repeat(Math.max(0, code.length - 7)) + code.slice(-3);
