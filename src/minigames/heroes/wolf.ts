/** The wolf has packed cards into baskets. The player takes one of them. */

import { purseParts, showPurse } from '../../framework/motion/coins.ts';
import { popup } from '../../framework/popups/popup.ts';
import { build, button, holder, label, sceneView, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { clamp, range } from '../../runtime/numbers.ts';
import { play as enter, par, wait } from '../../runtime/steps.ts';
import { plural } from '../../runtime/words.ts';
import { showReward, type Sku, SkuId, skuOf } from '../../store/rewards/api.ts';
import type { HeroGamePlay } from './game.ts';
import { resolveIndicationForHero } from './hero.ts';
import { skusOf, wonPack } from './model.ts';
import type { HeroCardPack, HeroGamePreview } from './server.ts';

const mostBaskets = 3;

const packParts = { cards: holder('cardsHolder'), caption: label('cardsTxt'), stars: states('packStars', '1', '2', '3', '4', '5') };
const Pack = sceneView('Heroes/MiniGame/Wolf/scenePack.object', packParts);
const Basket = sceneView('Heroes/MiniGame/Wolf/sceneBasket.object', {
  ...packParts,
  basket: states('basket', 'empty', 'packing', 'closed', 'opened', 'left'),
  take: button('basketBtn'),
});
type BasketView = View<typeof Basket.parts>;

interface WolfGame extends HeroGamePlay {
  readonly preview: HeroGamePreview;
}

async function showPack(host: Host, view: View<typeof packParts>, { TotalCount, Rareness }: HeroCardPack): Promise<void> {
  view.caption.text = plural(host, 'heroes_cards_{0}', TotalCount);
  view.stars.state = String(clamp(Rareness, 1, 5)) as '1';
  await showReward(host, { icon: view.cards }, skuOf(SkuId.GLIM_CARDS, { totalCount: TotalCount }));
}

/** What the server has paid is no pack that was shown. */
async function showPrizes(host: Host, view: BasketView, [best]: readonly Sku[]): Promise<void> {
  view.stars.visible = false;
  view.caption.text = '';
  if (best) await showReward(host, { icon: view.cards, caption: view.caption }, best);
}

export const WolfPopup = popup(
  'Heroes/MiniGame/Wolf/sceneWolfMiniGame@.object',
  {
    item_0: holder('item_0'),
    item_1: holder('item_1'),
    item_2: holder('item_2'),
    cards: states('wolfCards', 'packed'),
    packs: holder('packs'),
    wolf: holder('wolfPlaceholder'),
    hint: states('wolfHint', 'look', 'choose', 'won'),
    collect: button('collectBtn'),
    ...purseParts,
  },
  async (view, { preview, play, collect }: WolfGame, host) => {
    const { level, heroesOneOfThreeMiniGameRewards: packs } = preview.info;
    showPurse(host, view);
    const places = [view.item_0, view.item_1, view.item_2];
    const baskets: BasketView[] = [];
    for (const place of places) place.visible = false;
    for (const n of range(Math.min(mostBaskets, packs.length))) {
      places[n]!.visible = true;
      const basket = await build(host, Basket, places[n]);
      basket.take.enabled = false;
      baskets.push(basket);
    }
    for (const pack of packs) await showPack(host, await build(host, Pack, view.packs), pack);
    const hero = await resolveIndicationForHero(host, 2, level, view.wolf);
    view.collect.visible = false;

    // First the player sees what there is, which may be more than the baskets hold. Then nobody knows which is where.
    await host.animate(
      wait(1600),
      enter(view.cards, 'packed'),
      par(...baskets.map((basket, i) => [wait(i * 160), enter(basket.basket, 'packing')])),
    );
    for (const { basket, take } of baskets) {
      basket.state = 'closed';
      take.enabled = true;
    }
    view.hint.state = 'choose';
    if (hero) hero.hero.state = 'ACTIVE';
    const chosen = await host.choiceFrom([...baskets.keys()], (n) => baskets[n]!.take.tapped);
    if (hero) hero.hero.state = 'IDLE';

    const won = await play(preview.wedges[chosen]?.wedgeId);
    // The others lie in the other baskets, in their order.
    const found = wonPack(packs, won);
    const others = packs.filter((pack, n) => (found ? pack !== found : n !== chosen));
    await (found ? showPack(host, baskets[chosen]!, found) : showPrizes(host, baskets[chosen]!, skusOf(won)));
    await host.animate(enter(baskets[chosen]!.basket, 'opened'));
    const left = baskets.filter((_, n) => n !== chosen);
    await Promise.all(left.map((basket, i) => others[i] && showPack(host, basket, others[i])));
    await host.animate(par(...left.map(({ basket }) => enter(basket, 'left'))));
    view.hint.state = 'won';
    view.collect.visible = true;
    await host.next(view.collect.tapped);
    view.collect.enabled = false;
    await collect(host, baskets[chosen]!.cards, won);
    return true;
  },
  { showing: 'empty', back: false },
);
