/** What the operators have dressed a chase in, and what its rewards are called. */

import { dynamicAssets, optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { anything, byKey, list, must, text } from '../../../runtime/record.ts';
import { innerCircleAvailableSettings } from '../../../store/inner-circle/api.ts';
import { rewardCaption, type Sku, SkuId } from '../../../store/rewards/api.ts';

const log = logger('XHuntSkuTextProvider', Category.FEATURE);

/** The ids of its assets, by the key of the season. */
export const xHuntAssetIds = {
  asset: (key: string) => `xhunt_${key}`,
  misc: (key: string) => `xhunt_misc_${key}`,
  skuIcons: (key: string) => `xhunt_skuicons_${key}`,
  offer: 'xhunt_offer',
  triggers: (key: string) => `xhunt_triggers_${key}`,
  innerCircleTriggers: (key: string) => `xhunt_ic_triggers_${key}`,
  clientInfo: (key: string) => `xhunt_clientinfo_${key}`,
} as const;
export const tutorialType = (key: string): string => `xhunt-${key}`;

/** Only coins and gems have a caption; other things are told by their picture. */
export function getSkuText(host: Host, sku: Sku): string {
  if (sku.skuId !== SkuId.COINS && sku.skuId !== SkuId.GEMS) return '';
  try {
    return rewardCaption(host, sku, undefined, 'always');
  } catch (error) {
    log.error(`Unsupported Sku ${sku.skuId}`, error);
    return '';
  }
}

/** The pictures of rewards, in the order of their names; nothing for those that the season doesn't have. */
export async function getSkuIconUrls(host: Host, key: string, names: readonly (string | undefined)[]): Promise<(string | undefined)[]> {
  const asset = await optionalAsset(host, xHuntAssetIds.skuIcons(key));
  return names.map((name) => (name === undefined ? undefined : asset?.media(name)));
}

/** Whatever else the season says to this client. */
export const getClientInfo = async (host: Host, key: string): Promise<Readonly<Record<string, unknown>> | undefined> =>
  (await optionalAsset(host, xHuntAssetIds.clientInfo(key)))?.object('xhunt_clientinfo', byKey(anything));

/** Further triggers, for members of the inner circle. */
export async function innerCircleTriggers(host: Host, assetId: string): Promise<string[]> {
  if (!host.get(innerCircleAvailableSettings).isAvailable) return [];
  const [asset] = await host.wait(host.get(dynamicAssets).get([assetId]));
  const found = asset?.object('ic_triggers', { triggers: list({ triggerId: must(text) }) });
  return found?.triggers.map(({ triggerId }) => triggerId) ?? [];
}
