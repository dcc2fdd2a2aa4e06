/** Pictures of cases and of what is in them, which the operators change with the seasons. */

import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';

const log = logger('StarterKitDynamicAssetsStorage', Category.RESOURCES);

export const StarterKitAssetsConfig = {
  milestoneImageSmallAssetName: 'case_small',
  milestoneImageBigAssetName: 'case_big',
  /** The last prize of an album that is collected again. */
  recompletionFinalPrizeAssetName: 'coins_big',
  milestonePrizePreviewCardsPrefix: 'card_',
  wildCardName: 'wild',
  starterKitAssetsTag: 'glimcardsv2_starter_kit',
} as const;

/** Empty where the operators have drawn none. */
export async function assetUrl(host: Host, group: string, name: string): Promise<string> {
  const asset = await optionalAsset(host, group);
  const url = asset?.media(name) ?? '';
  if (!url) log.error(`Asset ${group}.${name} not found`);
  return url;
}
