import { configText } from '../../host/late/configuration.ts';
import { edition, env } from '../../host/environment.ts';
import { type AttributedLink, type Pairs, plugin } from '../../host/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { track } from './analytics.ts';

const log = logger('Attribution', Category.THIRD_PARTY);

const scheme = 'glimmerbay://';

export async function prepareAttribution(): Promise<void> {
  const plug = plugin('attribution');
  if (!plug || edition.platform === 'windows') return;
  app_vars.appsFlyerUID = await plug.getId();
  app_vars.appsFlyerSdk = await plug.getSdkVersion();
}

/** The game starts it when it knows what the player has agreed to. */
export async function startAttribution(): Promise<void> {
  const plug = plugin('attribution');
  if (!plug) return;
  const isDesktop = edition.platform === 'windows';
  const guid = app_vars.guid ?? '';
  if (!isDesktop) {
    plug.setUserId(guid);
    plug.onDeepLink(openAttributedLink);
  }
  const cloud = env.market === 'galaxy' ? plugin('galaxyCloud') : undefined;
  if (cloud) plug.setStore((await cloud.isCloudEnvironment()) ? 'GalaxyStoreCloud' : 'GalaxyStoreNative');
  const options = {
    devKey: configText('apps_flyer:apps_flyer_key'),
    isDebug: !env.release,
    collectIMEI: false,
    collectAndroidID: false,
    onInstallConversionDataListener: !isDesktop,
    onDeepLinkListener: !isDesktop,
    waitForATTUserAuthorization: isDesktop ? 0 : 60,
    ...(isDesktop && { customerUserId: guid }),
  };
  try {
    const conversion = await plug.start(options);
    if (isDesktop) return;
    tell('onConversionDataSuccess', queryOf(conversion));
    plug.onAppOpened(
      (data) => tell('onAppOpenAttribution', queryOf(data)),
      (error) => tell('onAttributionFailure', encodeURIComponent(String(error))),
    );
  } catch (error) {
    log.warn('Attribution has failed', error);
    if (!isDesktop) tell('onConversionDataFail', encodeURIComponent(String(error)));
  }
}

const tell = (event: string, detail: string) => void document.dispatchEvent(new CustomEvent(event, { detail }));
const queryOf = (data: Pairs = {}) => {
  const pairs = Object.entries(data).map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`);
  return pairs.length ? `?${pairs.join('&')}` : '';
};

/** Its fields are the words of a query, in turn: `deep_link_value`, then `deep_link_sub1` and so on. */
export function openAttributedLink(answer: AttributedLink): void {
  const response = { plugin_response: JSON.stringify(answer) };
  const first = answer.data?.['deep_link_value'];
  if (answer.status !== 'success' || !first) return track('FAILED_LAUNCH_FROM_APPSFLYER', response);
  if (first.startsWith(`${scheme}?`)) return;
  let link = `${scheme}?${first}`;
  let count = 0;
  for (let word; (word = answer.data?.[`deep_link_sub${count + 1}`]); count++) link += (count % 2 ? '&' : '=') + word;
  if (count === 0) return;
  track('SUCCEED_LAUNCH_FROM_APPSFLYER', { ...response, deeplink_to_launch: link });
  plugin('app')?.open(link); // comes back as a link that opens the app
}
