import { stageRoot, configText } from '../../host/late/configuration.ts';
import { build } from '../../host/build.ts';
import { edition } from '../../host/environment.ts';
import { load } from '../../host/http.ts';
import { type FacebookStatus, plugin, type Plugins, TrackingStatus } from '../../host/plugins.ts';
import { md5 } from 'js-md5';
import { Category, logger } from '../../runtime/log.ts';
import { compareVersions } from '../../runtime/server/version.ts';
import { reader, text } from '../../runtime/record.ts';
import { track } from '../services/analytics.ts';
import { deviceInfo } from '../services/device.ts';
import { Cancelled } from './cancelled.ts';

const log = logger('Facebook', Category.SOCIAL);

type Facebook = Plugins['facebook'];

const permissions = ['email', 'public_profile'];
/** Seconds: tokens that live no longer are changed for others that do. */
const day = 86_400;
/** Before it, iOS did not ask players whether they may be followed. */
const firstLimited = '14.5';

const LongLived = reader({ longLivedFacebookAccessToken: text, expiresIn: text });

/** Logs the player in. One who was logged in the last time is asked nothing. */
export async function facebook(isKnown: boolean): Promise<void> {
  const plug = plugin('facebook');
  if (!plug) throw new Error('This device has no Facebook login.');
  if (localStorage.getItem('stage_label') !== 'Production') await useTestApplication(plug);
  if (!isKnown) await ask(plug);
  let status = await statusOf(plug);
  if (!isConnected(status)) {
    await ask(plug); // once: who is still not logged in then would only see the same question again
    status = await statusOf(plug);
  }
  if (!isConnected(status)) throw new Error(`Facebook says "${status?.status}" after the login.`);
  const { userID, name, accessToken, authToken } = status.authResponse;
  Object.assign(app_vars, { user_sn_id: userID, social_name: name, social_access_token: accessToken, social_auth_token: authToken });
  Object.assign(flash_vars, { user_access_token: accessToken, user_auth_token: authToken });
}

const isConnected = (status: FacebookStatus | null): status is Required<FacebookStatus> =>
  status?.status === 'connected' && status.authResponse !== undefined && Number(status.authResponse.expiresIn) !== 0;

async function statusOf(plug: Facebook): Promise<FacebookStatus | null> {
  const status = await plug.getLoginStatus();
  const { authToken, expiresIn = 'none' } = status?.authResponse ?? {};
  const mode = status?.status !== 'connected' ? 'none' : authToken ? 'limited' : 'regular';
  const fields = { login_status: status?.status ?? 'none', login_mode: mode, expires_in: expiresIn };
  track('FACEBOOK_LOGIN_STATUS_TRACKING', { ...fields, ...player(status) });
  return status;
}

/** Analytics tells players apart, but doesn't learn who they are. */
const player = (status: FacebookStatus | null) => ({ hash_key: md5(status?.authResponse?.userID ?? '') });

/** Facebook's own dialog. */
async function ask(plug: Facebook): Promise<void> {
  const isLimited = await mayNotBeFollowed();
  const mode = { login_mode: isLimited ? 'limited' : 'regular' };
  track('FACEBOOK_LOGIN_START', mode);
  let status: FacebookStatus;
  try {
    status = await (isLimited ? plug.limitedLogin(permissions) : plug.login(permissions));
  } catch (error) {
    track('FACEBOOK_LOGIN_ERROR', { ...mode, error });
    if (!isCancelled(error)) throw error;
    track('FACEBOOK_LOGIN_USER_CANCELLED_DIALOG');
    throw new Cancelled('Facebook');
  }
  const { accessToken, expiresIn = '' } = status.authResponse ?? {};
  track('FACEBOOK_LOGIN_SUCCESS', { ...mode, ...player(status) });
  track('FACEBOOK_ACCESS_TOKEN_TRACKING', { expires_in: expiresIn, token_source: 'FB-SDK', ...player(status) });
  if (!isLimited && edition.platform !== 'windows' && accessToken && /^\d+(\.\d+)?$/.test(expiresIn) && parseInt(expiresIn, 10) <= day)
    await exchange(plug, accessToken, { expires_in: expiresIn, ...player(status) });
}

async function mayNotBeFollowed(): Promise<boolean> {
  const tracking = plugin('tracking');
  if (edition.platform !== 'ios' || !tracking || compareVersions(deviceInfo.version, firstLimited) < 0) return false;
  return (await tracking.mayAsk()) && (await tracking.getStatus()) !== TrackingStatus.AUTHORIZED;
}

const isCancelled = (error: unknown) =>
  /user cancelled/i.test(String((error as Partial<Error>).message ?? error)) ||
  Number((error as { errorCode?: unknown }).errorCode) === 4201;

/** A token that lasts, so that the player need not log in again tomorrow. Without it he plays all the same. */
async function exchange(plug: Facebook, token: string, about: { readonly expires_in: string; readonly hash_key: string }): Promise<void> {
  track('FACEBOOK_ACCESS_TOKEN_EXCHANGE', about);
  try {
    const address = `${configText('stage_data:fb_mobile_exchange_token_path')}accesstoken`;
    const { longLivedFacebookAccessToken, expiresIn } = LongLived(await load(address, { post: { shortLivedFacebookAccessToken: token } }));
    if (!longLivedFacebookAccessToken || !Number(expiresIn)) throw new Error('Incorrect response data: the token is missing.');
    track('FACEBOOK_ACCESS_TOKEN_EXCHANGE_SUCCESS', { ...about, expires_in: expiresIn });
    track('FACEBOOK_ACCESS_TOKEN_TRACKING', { ...about, expires_in: expiresIn, token_source: 'exchange-service' });
    await plug.updateAccessToken(longLivedFacebookAccessToken, expiresIn);
  } catch (error) {
    log.warn('The short-lived token stays in use', error);
    track('FACEBOOK_ACCESS_TOKEN_EXCHANGE_ERROR', { ...about, error });
  }
}

/** Test stages are known to Facebook as an application of their own. */
async function useTestApplication(plug: Facebook): Promise<void> {
  const keys = ['facebook_app_id', 'facebook_client_token', 'facebook_namespace'] as const;
  let app = keys.map((key) => configText(`stage_data:${key}`));
  if (!app.every(Boolean)) {
    const stage = (await load(localStorage.getItem('stage_config_url') ?? stageRoot()).catch(() => null)) as StageConfig | null;
    app = keys.map((key) => stage?.stage_data?.[key] ?? '');
  }
  const { id, clientToken, namespace } = build.facebook;
  const [appId = '', token = '', name = ''] = app.every(Boolean) ? app : [id, clientToken, namespace];
  await plug.setApp(appId, token, name).catch((error: unknown) => log.error('Facebook does not take the test application', error));
}
interface StageConfig {
  readonly stage_data?: Readonly<Record<string, string>>;
}
