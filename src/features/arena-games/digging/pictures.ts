import { dynamicAsset, optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';

const assetGroup = 'digging_dog';

/** The pictures of these things, by their kinds; those that have none are not there. */
export async function getItemsImages(host: Host, items: readonly number[]): Promise<ReadonlyMap<number, string>> {
  const asset = await optionalAsset(host, assetGroup);
  return new Map(items.flatMap((item) => (asset?.media(`item_${item}`) ? [[item, asset.media(`item_${item}`)!]] : [])));
}

async function getImage(host: Host, key: string, name = key): Promise<string> {
  const image = (await host.ask(dynamicAsset(assetGroup)))?.media(key);
  if (!image) throw new Error(`Failed to load ${name} image`);
  return image;
}
export const getItemImage = (host: Host, item: number): Promise<string> => getImage(host, `item_${item}`, String(item));
/** Of the night garden. */
export const getBackgroundImage = (host: Host): Promise<string> => getImage(host, 'bonusArenaBackgroundUrl');
