/*
 * Turns a Facebook login held by the native plugin into the player variables that the rest of the
 * game reads. A status comes from an earlier login, from the plugin or from the dialog, is
 * reported to analytics, and only a connected one is handed over. The dialog's own answer serves
 * for tracking and for a possible token exchange; the login then asks the plugin again, so an
 * exchanged token has to reach the plugin before that. Cancelling surfaces as its own error type,
 * apart from failures.
 */
import { md5 } from 'js-md5';
import { build } from '../../native/build.ts';
import { edition, isPhone } from '../../native/environment.ts';
import { load, sendHttpRequest } from '../../native/http.ts';
import { ask, type FacebookStatus, plugin, type Plugins, TrackingStatus, tryToAsk } from '../../native/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { reader, text } from '../../runtime/record.ts';
import { compareVersions } from '../../runtime/server/version.ts';
import { configText } from '../late/configuration.ts';
import { type StartEvent, track } from '../services/analytics.ts';
import { deviceInfo } from '../services/device.ts';
import { settings } from '../services/settings-files.ts';
import { getIdfaInfo, getIdfaRequestEnabled } from '../services/tracking.ts';
import { Cancelled } from './cancelled.ts';
import { inheritedLogin } from './facebook-migration.ts';

const log = logger('Facebook', Category.SOCIAL);

type Facebook = Plugins['facebook'];

const permissions = ['email', 'public_profile'];
/** Seconds: tokens that live no longer are changed for others that do. */
const day = 86_400;
/** Before it, iOS did not ask players whether they may be followed. */
const firstLimited = '14.5';

const LongLived = reader({ longLivedFacebookAccessToken: text, expiresIn: text });

/** Logs the player in. One who was logged in the last time is asked nothing. */
export async function facebook(wasUsedLast: boolean): Promise<void> {
  const plug = plugin('facebook');
  if (!plug) throw new Error('This device has no Facebook login.');
  // This has to finish before the first dialog or status request, so that those run after the
  // application has been set. No stored label counts as Production.
  if ((localStorage.getItem('stage_label') ?? 'Production') !== 'Production') await useTestApplication();
  if (!wasUsedLast) await showDialog(plug);
  // For a returning player the inherited login comes first and the plugin is asked only when there
  // is none. After a fresh dialog, `wasUsedLast` is false and the plugin is always asked.
  let status = tracked((wasUsedLast && inheritedLogin()) || (await statusNow()));
  if (!isConnected(status)) {
    await showDialog(plug); // once: who is still not logged in then would only see the same question again
    status = tracked(await statusNow());
  }
  if (!isConnected(status)) throw new Error(`Facebook says "${status?.status}" after the login.`);
  handOver(status.authResponse);
}

/** Asks for more than a login needs, such as the player's friends. False when they say no. */
export async function acquirePermissions(more: readonly string[]): Promise<boolean> {
  try {
    // Without the plugin the optional call gives undefined, which counts as not connected, so the
    // answer is false and nothing is thrown.
    return isConnected(await plugin('facebook')?.login([...permissions, ...more]));
  } catch (error) {
    if (!isCancelled(error)) throw error;
    return false;
  }
}

export const leaveFacebook = (): Promise<void> => tryToAsk('facebook', (plug) => plug.logout());

function handOver({ userID, accessToken, authToken, ...person }: Required<FacebookStatus>['authResponse']): void {
  Object.assign(flash_vars, { user_access_token: accessToken, user_auth_token: authToken });
  // Fields that the status lacks are assigned as undefined, so values of a previous player don't
  // linger. The name and picture are optional.
  Object.assign(app_vars, {
    user_sn_id: userID,
    social_sn_id: userID,
    social_access_token: accessToken,
    social_auth_token: authToken,
    social_name: person.name,
    social_first_name: person.first_name,
    social_last_name: person.last_name,
    social_picture_url: person.picture?.data.url,
  });
}

type Status = FacebookStatus | null | undefined;

const statusNow = () => ask('facebook', (plug) => plug.getLoginStatus());

function isConnected(status: Status): status is Required<FacebookStatus> {
  if (status?.status !== 'connected' || !status.authResponse) return false;
  const { accessToken, expiresIn = '' } = status.authResponse;
  // Only a token with a readable expiry of zero or less has expired: "0" fails, "3600" passes. A
  // missing expiry parses to NaN, and NaN <= 0 is false, so it still counts as connected.
  const hasExpired = accessToken && Number.parseInt(expiresIn, 10) <= 0;
  return !hasExpired;
}

/**
 * Returns its argument unchanged, so that it can wrap a status on its way to the check. A null
 * status is reported with "none" in its fields.
 */
function tracked(status: Status): Status {
  const { authToken, expiresIn = 'none' } = status?.authResponse ?? {};
  const mode = status?.status !== 'connected' ? 'none' : authToken ? 'limited' : 'regular';
  const fields = { login_status: status?.status ?? 'none', login_mode: mode, expires_in: expiresIn };
  track('FACEBOOK_LOGIN_STATUS_TRACKING', { ...fields, ...player(status) });
  return status;
}

/** Analytics tells players apart, but doesn't learn who they are. */
const player = (status: Status) => ({ hash_key: md5(status?.authResponse?.userID ?? '') });

const trackScreen = (name: StartEvent, mode: object, granted: readonly string[] = []) =>
  track(name, { ...mode, permissions: granted.join(','), error_message: '', error_code: '0' });

async function showDialog(plug: Facebook): Promise<void> {
  const isLimited = await mayNotBeFollowed();
  const mode = { login_mode: isLimited ? 'limited' : 'regular' };
  track('FACEBOOK_LOGIN_START', mode);
  trackScreen('LOGIN_SCREEN_PROCESS_STARTED', mode);
  // Stays undefined if the plugin call itself throws before giving a promise. That is how the
  // catch tells an exception (no dialog) from an error (a dialog that was rejected).
  let dialog: Promise<FacebookStatus> | undefined;
  let status: FacebookStatus;
  try {
    dialog = isLimited ? plug.limitedLogin(permissions) : plug.login(permissions);
    status = await dialog;
  } catch (error) {
    track(dialog ? 'FACEBOOK_LOGIN_ERROR' : 'FACEBOOK_LOGIN_EXCEPTION', { ...mode, error });
    // Other errors leave as they are; only a cancelled dialog becomes `Cancelled`, which callers
    // can tell apart.
    if (!isCancelled(error)) throw error;
    track('FACEBOOK_LOGIN_USER_CANCELLED_DIALOG');
    trackScreen('LOGIN_SCREEN_DECLINE', mode);
    throw new Cancelled('Facebook');
  }
  track('FACEBOOK_LOGIN_SUCCESS', { ...mode, ...player(status) });
  trackScreen('LOGIN_SCREEN_SUCCESS', mode, permissions);
  settings.set('LoginedViaLimitedFlow', isLimited);
  // The limited flow ends here: the access token is neither tracked nor exchanged.
  if (isLimited) return;

  const { accessToken, expiresIn = '' } = status.authResponse ?? {};
  const about = { expires_in: expiresIn, ...player(status) };
  track('FACEBOOK_ACCESS_TOKEN_TRACKING', { ...about, token_source: 'FB-SDK' });
  // Awaited, because the login asks the plugin for its status right after the dialog and should
  // then find the exchanged token.
  if (isPhone && status.status === 'connected' && accessToken && isShortLived(expiresIn)) await exchange(accessToken, about);
}

/**
 * The order matters: each test runs only if those before it held, so tracking consent is looked up
 * only on iOS from 14.5 on, 14.5 included.
 */
const mayNotBeFollowed = async () =>
  edition.platform === 'ios' &&
  compareVersions(deviceInfo.version, firstLimited) >= 0 &&
  (await getIdfaRequestEnabled()) &&
  (await getIdfaInfo()) !== TrackingStatus.AUTHORIZED;

function isCancelled(error: unknown): boolean {
  // `Object()` lets even null or a bare string be destructured. What has no message is judged by
  // its text form instead.
  const { message = String(error), errorCode } = Object(error) as { message?: string; errorCode?: unknown };
  return /user cancelled/i.test(message) || Number(errorCode) === 4201;
}

function isShortLived(expiresIn: string): boolean {
  // Exactly one number must be in the text. "3600" is short-lived and "5184000" is not; an empty
  // text or one with two numbers counts as not short-lived, so no exchange is tried.
  const [seconds, ...more] = expiresIn.match(/\d+(\.\d+)?/g) ?? [];
  return seconds !== undefined && more.length === 0 && Number.parseInt(seconds, 10) <= day;
}

/** A token that lasts, so that the player need not log in again tomorrow. Without it they play all the same. */
async function exchange(token: string, about: { readonly expires_in: string; readonly hash_key: string }): Promise<void> {
  // Makes a handler that reports and swallows the error. It resolves to undefined, which is why a
  // failed exchange ends quietly below and a failed update leaves the login standing.
  const failed = (event: 'EXCHANGE' | 'UPDATE') => (error: unknown) => {
    log.warn('The short-lived token stays in use', error);
    track(`FACEBOOK_ACCESS_TOKEN_${event}_ERROR`, { error, hash_key: about.hash_key });
  };
  track('FACEBOOK_ACCESS_TOKEN_EXCHANGE', about);
  const lasting = await longLived(token).catch(failed('EXCHANGE'));
  if (!lasting) return;
  const { longLivedFacebookAccessToken, expiresIn } = lasting;
  track('FACEBOOK_ACCESS_TOKEN_EXCHANGE_SUCCESS', { ...about, expires_in: expiresIn });
  track('FACEBOOK_ACCESS_TOKEN_TRACKING', { ...about, expires_in: expiresIn, token_source: 'exchange-service' });
  await ask('facebook', (plug) => plug.updateAccessToken(longLivedFacebookAccessToken, expiresIn)).catch(failed('UPDATE'));
}

async function longLived(token: string) {
  const address = `${configText('stage_data:fb_mobile_exchange_token_path')}accesstoken`;
  const answer = LongLived(await sendHttpRequest(address, { shortLivedFacebookAccessToken: token }));
  const { longLivedFacebookAccessToken, expiresIn } = answer;
  // Number() turns an empty or unreadable expiry into 0 or NaN, so these are refused along with
  // "0".
  if (longLivedFacebookAccessToken && Number(expiresIn)) return answer;
  // The message goes to analytics, and no token may.
  throw new Error(`Incorrect response data: ${JSON.stringify({ hasToken: longLivedFacebookAccessToken !== '', expiresIn })}`);
}

/** Test stages are known to Facebook as an application of their own. */
async function useTestApplication(): Promise<void> {
  const keys = ['facebook_app_id', 'facebook_client_token', 'facebook_namespace'];
  let app = keys.map((key) => configText(`stage_data:${key}`));
  const address = localStorage.getItem('stage_config_url');
  // The stage's own file is loaded only when at least one of the three values is missing from the
  // configuration.
  if (address && !app.every(Boolean)) {
    const stage = (await load(address, { isAnonymous: true }).catch(() => null)) as {
      readonly stage_data?: Readonly<Record<string, string>>;
    } | null;
    // All three are replaced together, even those that were already known. If loading failed they
    // become empty, and the built-in application is used.
    app = keys.map((key) => stage?.stage_data?.[key] ?? '');
  }
  const { id, clientToken, namespace } = build.facebook;
  // One gap is enough to drop the whole set: an id must not be paired with the token or namespace
  // of another application.
  const [appId = '', token = '', name = ''] = app.every(Boolean) ? app : [id, clientToken, namespace];
  await tryToAsk('facebook', (plug) => plug.setApp(appId, token, name));
}
