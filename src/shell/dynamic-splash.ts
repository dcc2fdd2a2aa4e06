/** The operators' own picture for the loading screen. It is found in one session and shown from the next start on. */

import { hasFlag } from '../framework/feature.ts';
import type { StartStep } from '../framework/start-up.ts';
import { build, holder, picture, sceneView } from '../framework/views/view.ts';
import { dynamicAsset } from '../runtime/assets/dynamic-assets.ts';
import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { flag, text } from '../runtime/record.ts';
import { config, IAppSettingsProvider, savedOnDevice } from '../runtime/settings.ts';

const log = logger('DynamicSplashConfigSettings', Category.APPLICATION);

const Splash = config({ 'preloader:preloader_image_asset_id': text });
/** The scripts before the game read these at the next start, when nobody can be asked yet. */
const LastSession = savedOnDevice({ IsFeatureOnInLastSession: flag, UrlInLastSession: text });

const SplashView = sceneView('Login/DynamicSplash/sceneLoading@.object', { root: holder('splash'), background: picture('background') });

function getAssetId(host: Host): string {
  const assetId = host.get(Splash)['preloader:preloader_image_asset_id'];
  if (!assetId) log.error("Can not find 'preloader_image_asset_id' field in config file");
  return assetId;
}

export const rememberSplash: StartStep = {
  critical: false,
  lobbyWaits: false,
  async run(session) {
    const assetId = hasFlag(session, 'dynamicSplash') && getAssetId(session);
    const url = (assetId && (await session.ask(dynamicAsset(assetId)))?.media('imageUrl')) || '';
    const last = session.get(LastSession);
    if (url !== last.UrlInLastSession) Object.assign(last, { IsFeatureOnInLastSession: url !== '', UrlInLastSession: url });
  },
};

export const hasOwnSplash = (host: Host): boolean =>
  host.scope.find(IAppSettingsProvider) !== undefined && host.get(LastSession).IsFeatureOnInLastSession;

/** Behind everything else of the host's place. Answers whether the picture has come. */
export async function createSplashScreen(host: Host): Promise<boolean> {
  if (!hasOwnSplash(host)) return false;
  const { root, background } = await build(host, SplashView);
  root.order = -1;
  return background.load(host.get(LastSession).UrlInLastSession);
}
