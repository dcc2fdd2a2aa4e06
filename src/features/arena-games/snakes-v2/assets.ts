import { fetchAssets } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { log } from './game.ts';

const remoteAssetTags = ['SnlV2'];
/** Pictures and pages of a season. */
export const assetId = 'snakes_v2';
const patienceMs = 60_000;

const failedOf = async (names: readonly string[], load: (name: string) => Promise<boolean>): Promise<string[]> => {
  const loaded = await Promise.all(names.map(load));
  return names.filter((_, i) => !loaded[i]);
};

/** Whether all that the arena can't do without has come. */
export async function loadRemoteAssets(host: Host): Promise<boolean> {
  log.info('Loading remote assets...');
  const failed = await failedOf(remoteAssetTags, async (tag) => {
    const loaded = await host.run((me) => Promise.race([fetchAssets(me, tag).catch(() => false), me.delay(patienceMs)]));
    return loaded === true;
  });
  if (failed.length === 0) log.info('Assets loaded successfully');
  else log.warn(`Failed to load assets: [${failed.join(', ')}]`);
  return failed.length === 0;
}

/** What the operators may have drawn anew. Without it the game looks as usual. */
export async function loadDynamicAssets(host: Host, ...further: readonly string[]): Promise<true> {
  log.info('Loading dynamic assets...');
  const failed = await failedOf([assetId, ...further], async (id) => (await optionalAsset(host, id)) !== undefined);
  if (failed.length === 0) log.info('Dynamic assets loaded successfully');
  else log.warn(`Failed to load dynamic assets: [${failed.join(', ')}]`);
  return true;
}
