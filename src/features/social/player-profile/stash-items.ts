/** What things in the stash look like, and what is in them. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { PictureHolder } from '../../../framework/views/pictures.ts';
import { type DynamicAsset, dynamicAsset, dynamicAssets } from '../../../runtime/assets/dynamic-assets.ts';
import { isServed } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { getData, type Sku, SkuId } from '../../../store/rewards/api.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import type { StashCard, StashItem } from './server.ts';

const log = logger('StashItemScrollView', Category.API);

/** Names within the dynamic assets of the stash. */
const starterKitDynamicAssetsConfig = {
  wildCardName: 'wild',
  cardsPrefix: 'card_',
  starterKitWildCardName: 'card_wild',
  starterKitSmallImageName: 'case_small',
  starterKitBigImageName: 'case_big',
  milestoneIds: ['case_big', 'case_small'],
  additionalCardsIds: 'card_wild',
} as const;
/** The pictures of cards. */
const CARDS = 'stash_cards';

/** A slot of the small panel has a state of its own for these. */
const slotStates: Readonly<Record<string, string>> = {
  [SkuId.CARD_PACK]: 'cardPack',
  [SkuId.WILD_CARD]: 'wildCard',
  [SkuId.GOLDEN_SPIN]: 'goldenSpin',
  [SkuId.MINI_GAME]: 'miniGame',
  [SkuId.BET_BOOSTER]: 'betBooster',
};

/** The pictures of starter kits are asked for once, until `flush`. One request that was given up doesn't count. */
export const stashAssets = perSession(() => {
  let state: 'old' | 'loading' | 'loaded' = 'old';
  return {
    async updateAssets(host: Host, items: readonly StashItem[]): Promise<void> {
      if (state !== 'old') return;
      state = 'loading';
      try {
        const ids = [CARDS, ...items.flatMap(({ assetId }) => assetId || [])];
        const assets = await host.attempt(host.get(dynamicAssets).updateAssetsCache(ids)); // without them, things have plain icons
        if (assets) state = 'loaded';
      } finally {
        if (state === 'loading') state = 'old';
      }
    },
    flush: () => void (state = 'old'),
  };
});

const urlIn = async (host: Host, assetId: string, name: string) =>
  (await host.ask(dynamicAsset(assetId)).catch((): DynamicAsset | undefined => undefined))?.media(name) ?? '';

/** Only starter kits have one. */
export const kitPicture = async (host: Host, { assetId }: StashItem, size: 'Small' | 'Big'): Promise<string> =>
  assetId ? urlIn(host, assetId, starterKitDynamicAssetsConfig[`starterKit${size}ImageName`]) : '';

export const cardPicture = (host: Host, { cardName }: StashCard): Promise<string> =>
  urlIn(host, CARDS, `${starterKitDynamicAssetsConfig.cardsPrefix}${cardName}`.toLowerCase());

export const countText = (count: number): string => String(Math.round(count * 100) / 100);

const countIn = (slot: SceneNode, count: number) => {
  const text = slot.findAs(TextNode, 'txt_sku_1');
  if (text) text.text = countText(count);
};

/** Shows an item in one of the panel's slots. Answers whether there is something to see. */
export async function showInSlot(host: Host, slot: SceneNode, item: StashItem): Promise<boolean> {
  const look = slot.find('slotStates')!;
  const url = await kitPicture(host, item, 'Small');
  countIn(slot, item.count);
  if (url) {
    look.state = 'dynamic';
    new PictureHolder(host, slot.find('dynamicHolder')!, 'fit').picture = url;
    return true;
  }
  const state = slotStates[item.skuId];
  if (state) look.state = state;
  else log.info(`The Id of the sku ${item.skuId} was not found in state machine.`);
  return state !== undefined;
}

/** What is in the card packs of an item, as the albums tell it. */
export async function getPackageRewards(host: Host, { rewards }: StashItem): Promise<readonly Sku[]> {
  const packageIds = rewards
    .map((sku) => getData(sku, 'cards')?.packageId ?? sku.skuData['packageId'])
    .flatMap((id) => (id && id !== '0' ? String(id) : []));
  const packages = isServed(host, GlimCards.getPackagesInfo) ? await host.ask(GlimCards.getPackagesInfo, { packageIds }) : [];
  return packages.flatMap((one) => one.rewards);
}
