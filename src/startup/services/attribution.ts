import { build } from '../../native/build.ts';
import { edition, env, isPhone } from '../../native/environment.ts';
import { ask, type AttributedLink, type Pairs, plugin, tryToAsk } from '../../native/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { configText } from '../late/configuration.ts';
import { track } from './analytics.ts';
import { tell } from './tell.ts';

const log = logger('Attribution', Category.THIRD_PARTY);

const scheme = 'glimmerbay://';

/** By what the service knows this installation, for the game: it sends the id with the login. */
export async function prepareAttribution(): Promise<void> {
  if (!isPhone) return;
  await ask('attribution', async (plug) => {
    app_vars.appsFlyerUID = await plug.getId();
    app_vars.appsFlyerSdk = await plug.getSdkVersion();
  });
}

const options = () => ({
  devKey: configText('apps_flyer:apps_flyer_key'),
  appId: edition.platform === 'ios' ? build.appStoreId : '',
  isDebug: !env.release,
  collectIMEI: false,
  collectAndroidID: false,
  onInstallConversionDataListener: isPhone,
  onDeepLinkListener: isPhone,
  waitForATTUserAuthorization: isPhone ? 60 : 0,
  ...(!isPhone && { customerUserId: app_vars.guid }),
});

/** Finds out which advertisement has brought the player, and tells the game. The game says when. */
export async function startAttribution(): Promise<void> {
  const plug = plugin('attribution');
  if (!plug) return;
  try {
    if (!isPhone) return void (await plug.start(options()));
    plug.setUserId(app_vars.guid ?? '');
    const isCloud = env.market === 'galaxy' ? await tryToAsk('galaxyCloud', (cloud) => cloud.isCloudEnvironment()) : undefined;
    if (isCloud !== undefined) plug.setStore(isCloud ? 'GalaxyStoreCloud' : 'GalaxyStoreNative');
    plug.onDeepLink(openAttributedLink);
    tell('onConversionDataSuccess', queryOf(await plug.start(options())));
    plug.onAppOpened(
      (data) => tell('onAppOpenAttribution', queryOf(data)),
      (error) => tell('onAttributionFailure', encodeURIComponent(String(error))),
    );
  } catch (error) {
    log.warn('Initialization AppsFlyer is failed', error);
    if (isPhone) tell('onConversionDataFail', encodeURIComponent(String(error)));
  }
}

function queryOf(data: Pairs | undefined): string {
  if (!data) return '';
  const pairs = Object.entries(data).map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`);
  return `?${pairs.join('&')}`;
}

/** Its fields are the words of a query, in turn: `deep_link_value`, then `deep_link_sub1` and so on. */
export function openAttributedLink(answer: AttributedLink): void {
  const response = JSON.stringify(answer);
  const refuse = (why: string) => track('FAILED_LAUNCH_FROM_APPSFLYER', { plugin_response: why });
  const { status, data } = answer;
  if (status !== 'success') return refuse(response);
  if (!data) return refuse(`pluginResponse.data is empty. Full response: ${response}`);
  const first = data['deep_link_value'];
  if (!first) return refuse('pluginResponse.data.deep_link_value is empty');
  if (first.startsWith(`${scheme}?`) || !data['deep_link_sub1']) return;

  let link = `${scheme}?${first}`;
  for (let place = 1; data[`deep_link_sub${place}`]; place++) link += (place % 2 ? '=' : '&') + data[`deep_link_sub${place}`];
  track('SUCCEED_LAUNCH_FROM_APPSFLYER', { plugin_response: response, deeplink_to_launch: link });
  plugin('app')?.open(link); // comes back as a link that opens the app
}
