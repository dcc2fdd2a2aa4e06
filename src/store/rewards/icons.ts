import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Picture } from '../../engine/render/texture.ts';
import type { TextNode } from '../../engine/text/text-node.ts';
import { Pictures } from '../../framework/views/pictures.ts';
import { build, holder, label, type Part, type SceneView, sceneView, sprite } from '../../framework/views/view.ts';
import type { DynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { groupedBy, kindOf } from './kinds.ts';
import { type Sku, uniqueId } from './sku.ts';
import { keyIn, rewardAsset, rewardCaption, rewardDescription, SKU_DYNAMIC_ICON_PREFIX } from './texts.ts';

const log = logger('SkuHandler', Category.RESOURCES);

const SkuIcon = sceneView('SkuHandler/sceneSkuIcon.object', { icon: sprite('skuIcon'), text: label('iconTxt') });
const SkuTile = sceneView('SkuHandler/sceneSku.object', { icon: holder('skuHolder'), caption: label('skuTxt') });

const generalIcon = 'ui/gift';

/** Where an item is shown. Any view with these nodes is one. */
export interface SkuOwner {
  readonly icon: SceneNode;
  readonly caption?: TextNode | undefined;
}
export interface RewardLook {
  /** The dynamic asset with a feature's own icons and texts. */
  readonly customAssetId?: string | undefined;
  /** The caption says in words what the item is. */
  readonly isDescribed?: boolean;
  /** Long amounts are shortened, as a tile needs it. `faceOf` and `showRewards` do so. `'always'` writes "150K", too, where there is little room. */
  readonly isShort?: boolean | 'always';
}

/** The addresses of the item's pictures, the best one first. */
export async function iconsOf(host: Host, sku: Sku, asset?: DynamicAsset): Promise<string[]> {
  const { icon, iconAsset } = kindOf(host, sku.skuId);
  const own = await rewardAsset(host, iconAsset?.(sku));
  const downloaded = [own?.names.map((name) => own.media(name)).find(Boolean), asset?.media(keyIn(asset, SKU_DYNAMIC_ICON_PREFIX, sku))];
  const special = icon?.(sku, host);
  const drawn = [special?.includes('/') ? special : `Rewards/${special ?? uniqueId(sku)}`, `Rewards/${sku.skuId}`];
  return [...downloaded.flatMap((address) => address ?? []), ...drawn, generalIcon];
}

/** It stays in memory while the host lives. */
export async function rewardPicture(host: Host, sku: Sku, asset?: DynamicAsset): Promise<Picture | undefined> {
  for (const address of await iconsOf(host, sku, asset)) {
    const coming = host.get(Pictures).get(address, host);
    const picture = await host.wait(coming.catch((error: unknown) => void (host.ended || log.warn(`${address} has not come`, error))));
    if (picture) return picture;
  }
  return undefined;
}

/** The items with the data that the server has for them now; as they are when it doesn't answer. */
async function updateRewardData(host: Host, skus: readonly Sku[]): Promise<Sku[]> {
  const newest = new Map<Sku, Sku>();
  for (const [update, group] of groupedBy(host, skus, 'updateData')) {
    const updated = await host.wait(update(host, group).catch((error: unknown) => (host.report(error), group)));
    group.forEach((sku, i) => newest.set(sku, updated[i] ?? sku));
  }
  return skus.map((sku) => newest.get(sku) ?? sku);
}

async function draw(host: Host, owner: SkuOwner, sku: Sku, { customAssetId, isDescribed, isShort }: RewardLook): Promise<void> {
  const asset = await rewardAsset(host, customAssetId);
  const write = () => {
    if (owner.caption) owner.caption.text = isDescribed ? rewardDescription(host, sku, asset) : rewardCaption(host, sku, asset, isShort);
  };
  if (owner.icon.children.length === 0) write(); // beside another item's picture it would be wrong
  const picture = await rewardPicture(host, sku, asset);
  write();
  owner.icon.disposeChildren();
  const view = await build(host, SkuIcon, owner.icon);
  view.icon.shown = picture;
  view.text.text = kindOf(host, sku.skuId).iconText?.(sku) ?? '';
}

/** Fills `owner.icon` with the item's icon, in place of what it holds, and writes the caption: `await showReward(host, view, prize)`. */
export async function showReward(host: Host, owner: SkuOwner, sku: Sku, look: RewardLook = {}): Promise<void> {
  const [newest] = await updateRewardData(host, [sku]);
  await draw(host, owner, newest!, look);
}

/** An item for the kit's tiles, missions, milestones and tips: `showMission(host, view, { …, reward: faceOf(prize) })`. */
export const faceOf =
  (sku: Sku, look?: RewardLook) =>
  (host: Host, into: SkuOwner): Promise<void> =>
    showReward(host, into, sku, { isShort: true, ...look });

/** Adds a tile with icon and caption for each item to a row or grid. `tile`: the scene of a feature's own kind. */
export async function showRewards(
  host: Host,
  into: SceneNode,
  skus: readonly Sku[],
  { tile = SkuTile, ...look }: RewardLook & { readonly tile?: SceneView<{ readonly icon: Part<SceneNode> }> } = {},
): Promise<SkuOwner[]> {
  const tiles: SkuOwner[] = [];
  const newest = await updateRewardData(host, skus);
  while (tiles.length < newest.length) tiles.push(await build(host, tile, into));
  // Amounts are short, and may be large. Words would each shrink to another size.
  if (tile === SkuTile && !look.isDescribed) for (const { caption } of tiles) caption!.look = { ...caption!.look, fontSize: 40 };
  await Promise.all(newest.map((sku, i) => draw(host, tiles[i]!, sku, { isShort: true, ...look })));
  return tiles;
}
