/** All that the player holds, with what is in it. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTip, tooltipItems, tooltipText } from '../../../framework/toolkit/tooltip.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, counted, holder, label, list, optional, picture, sceneView } from '../../../framework/views/view.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { reader } from '../../../runtime/record.ts';
import { words } from '../../../runtime/words.ts';
import { collectRewards, faceOf, orIfPaid, showReward, type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import { PlayerProfileServer, type StashCard, StashDetails, type StashItem } from './server.ts';
import { cardPicture, countText, getPackageRewards, kitPicture, stashAssets } from './stash-items.ts';
import { updateModel } from './state.ts';

const StashPage = sceneView('PlayersProfile/Popup/sceneStashPage.object', { items: list('stashItems'), empty: holder('stashEmpty') });
const rowParts = {
  icon: holder('stashIcon'),
  picture: picture('stashPicture', 'fit'),
  title: label('stashTitleTxt'),
  count: label('stashCountTxt'),
  info: optional(counted(button('stashInfoBtn'))),
  use: optional(counted(button('stashItemBtn'))),
};
const scenes = {
  item: sceneView('PlayersProfile/Popup/sceneStashItem.object', rowParts),
  card: sceneView('PlayersProfile/Popup/sceneStashCard.object', rowParts),
};

type Row = { readonly id: string } & (
  | { readonly kind: 'item'; readonly item: StashItem }
  | { readonly kind: 'card'; readonly card: StashCard }
);

/** What a tap on the button of an item does; those without an entry wait for their own feature. */
const uses: Readonly<Record<string, (host: Host) => ((item: StashItem, from: SceneNode) => Promise<unknown>) | false>> = {
  [SkuId.STARTER_KIT]: (host) => (item, from) => openKit(host, item, from),
  [SkuId.CARD_PACK]: (host) => isServed(host, GlimCards.open) && (() => host.ask(GlimCards.open, { source: 'STASH' })),
};

const askDetails = async (host: Host) =>
  reader(StashDetails)((await host.ask(PlayerProfileServer.details, { page: 'STASH' })).details ?? {}, 'stash');

async function unpackKit(host: Host, { assetId, count, rewards }: StashItem): Promise<readonly Sku[]> {
  const ifGone = async () => {
    const left = (await askDetails(host)).items.find((item) => item.assetId === assetId)?.count ?? 0;
    return left < count ? { rewards } : undefined;
  };
  return (await orIfPaid<{ readonly rewards: readonly Sku[] }>(host.ask(PlayerProfileServer.openKit, { assetId }), ifGone)).rewards;
}

const contentsTip = (host: Host, skus: readonly Sku[]) => [
  tooltipText(words(host, 'profile_stash_contents')),
  tooltipItems(skus.map((sku) => faceOf(sku))),
];
const kitTipMs = 4000;
/** What was in it flies away at once, so a tip says for longer how much that was. */
async function openKit(host: Host, item: StashItem, from: SceneNode): Promise<void> {
  let told: Promise<unknown> | undefined;
  const unpack = async (me: Host) => {
    const rewards = await unpackKit(me, item);
    if (!host.ended) told = host.attempt(showTip(host, from, contentsTip(host, rewards), kitTipMs));
    return rewards;
  };
  await collectRewards(host, from, unpack, { overlay: 'invisible' });
  await told;
}

async function showItem(
  host: Host,
  view: Parameters<typeof showReward>[1] & { picture: { picture: string } },
  item: StashItem,
): Promise<void> {
  const url = await kitPicture(host, item, 'Big');
  if (url) view.picture.picture = url;
  else await showReward(host, { icon: view.icon }, skuOf(item.skuId, item.count));
}

export async function stashPage(host: Host, into: SceneNode, details: unknown): Promise<boolean> {
  const view = await build(host, StashPage, into);
  const { items, cards } = reader(StashDetails)(details ?? {}, 'stash');
  await host.get(stashAssets).updateAssets(host, items);

  const shown = rows(
    host,
    view.items,
    ({ kind }: Row) => scenes[kind],
    async (row, one, me) => {
      if (one.kind === 'card') {
        row.title.text = words(me, 'profile_stash_card');
        row.count.text = String(one.card.count);
        const url = await cardPicture(me, one.card);
        if (url) row.picture.picture = url;
        return;
      }
      const { item } = one;
      const use = uses[item.skuId]?.(me);
      row.title.text = words(me, `profile_stash_${item.skuId}`);
      row.count.text = countText(item.count);
      row.use!.visible = Boolean(use);
      row.info!.visible = item.rewards.length > 0;
      me.on(row.info!.tapped, async () => {
        const contents: readonly Sku[] = [...item.rewards, ...(await getPackageRewards(me, item))];
        await showTip(me, row.info!, contentsTip(me, contents));
      });
      // It belongs to the page, since the row may go with what it held.
      me.on(row.use!.tapped, () => host.run(async () => use && (await use(item, row.icon), await refresh())));
      await showItem(me, row, item);
    },
  );
  const show = ({ items, cards }: { items: readonly StashItem[]; cards: readonly StashCard[] }) => {
    const all: Row[] = [
      ...items.map((item): Row => ({ id: `${item.skuId} ${item.assetId}`, kind: 'item', item })),
      ...cards.map((card): Row => ({ id: card.cardName, kind: 'card', card })),
    ];
    view.empty.visible = all.length === 0;
    shown.show(all);
  };
  const refresh = async () => {
    show(await askDetails(host));
    await updateModel(host);
  };
  show({ items, cards });
  return true;
}
