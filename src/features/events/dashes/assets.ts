import { Pictures } from '../../../framework/views/pictures.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { dynamicAssets } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Challenges } from './challenges/model.ts';

/** What a part of the dashes needs before it is shown. */
export interface DashesAssets {
  readonly asset: 'ARENA' | 'INFO' | 'DASH_MAX_OFFER' | 'MACHINE_ICON';
  /** The package of its scenes. */
  readonly assetTag: string;
  /** Dynamic assets, and the pictures that are looked up in them. */
  readonly assetKeys: readonly string[];
  readonly assetImageKeys: readonly string[];
}

export const challengeAssets = ({ regular, power }: Challenges): DashesAssets => ({
  asset: 'ARENA',
  assetTag: 'Dashes',
  assetKeys: [...(regular.currentChallenge?.assetKeys ?? []), ...(power.currentChallenge?.assetKeys ?? [])],
  assetImageKeys: ['arena_gift_box', 'icon_gift_box', 'arena_power_gift_box', 'icon_power_gift_box'],
});

/** Answers whether it can be shown. Without a season's pictures it has the game's own. */
export async function loadAssets(host: Host, { assetTag, assetKeys, assetImageKeys }: DashesAssets): Promise<boolean> {
  const [canShow, assets = []] = await Promise.all([
    fetchAssets(host, assetTag),
    assetKeys.length > 0 ? host.attempt(host.get(dynamicAssets).get(assetKeys)) : [],
  ]);
  const pictures = assets.flatMap((asset) => assetImageKeys.flatMap((name) => asset?.media(name) ?? []));
  await Promise.all(pictures.map((address) => host.attempt(host.get(Pictures).get(address, host))));
  return canShow;
}
