/** Several piggies in a list, and beside it the bundle of them. */

import type { ListNode } from '../../engine/input/list.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { colorOf } from '../../engine/nodes/values.ts';
import { priceParts } from '../../framework/views/kit-views.ts';
import { rows } from '../../framework/views/rows.ts';
import { build, button, counted, holder, label, list, picture, sceneView, type ViewOf } from '../../framework/views/view.ts';
import { countdown, timeLeftText } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';
import { after, Signal } from '../../runtime/signal.ts';
import { wallet } from '../../runtime/wallet.ts';
import { plural, words } from '../../runtime/words.ts';
import type { PageOption } from '../../store/pages/api.ts';
import { showOptionPrice } from '../../store/selling/api.ts';
import type { ArenaPlaces, Display } from './arena.ts';
import { log, markBought, piggyBank, purchase, updatePiggy } from './bank.ts';
import { amountIn, type Bank, type Piggy } from './model.ts';
import { showPiggyInfo } from './notices.ts';
import { offerParts, required, showExpiry, showOffer } from './offer-parts.ts';
import { breakBoughtPiggy } from './single-piggy.ts';

const Shelf = sceneView('Piggy/Arena/Scroll/sceneArenaScroll.object', {
  shelf: holder('shelf'),
  header: label('headerScrollTxt'),
  scroll: list('scroll'),
});
const ScrollItem = sceneView('Piggy/Arena/Scroll/scenePiggyScrollItem.object', {
  ...offerParts,
  ...priceParts,
  icon: picture('piggyIconHolder', 'fit'),
  comingSoon: holder('comingSoonContent'),
  startsIn: label('comingSoonTxt'),
  sorry: label('piggyLimitTxt'),
  offer: holder('offerContent'),
  name: label('nameItem'),
  maxedOut: holder('maxedOutBadge'),
  info: counted(button('infoBtn')),
  buy: counted(button('buyBtn')),
});
const Bundle = sceneView('Piggy/Arena/Scroll/sceneBundle.object', {
  ...priceParts,
  bundle: holder('bundle'),
  cards: holder('bundledCards'),
  coins: holder('bundledCoins'),
  gems: holder('bundledGems'),
  title: label('bundleTxt'),
  buy: counted(button('bundleBtn')),
});

/** Where to scroll so that a row is seen whole, moving as little as possible. */
export function offsetShowing(row: number, rowHeight: number, top: number, height: number): number {
  const start = row * rowHeight;
  return start < top ? start : Math.max(top, start + rowHeight - height);
}

function ensurePiggyIsVisible(scroll: ListNode, row: number, isAnimated = true): void {
  const offset = offsetShowing(row, (scroll.end + scroll.height) / scroll.count, scroll.scroll, scroll.height);
  if (isAnimated) scroll.scrollTo(offset);
  else scroll.scroll = offset;
}

async function showRow(host: Host, view: ViewOf<typeof ScrollItem>, piggy: Piggy, countFrom: number | undefined): Promise<void> {
  const { startsAt, breakingLimitReached, option } = piggy;
  const isComingSoon = startsAt !== undefined;
  view.comingSoon.visible = isComingSoon;
  view.icon.node.visible = !isComingSoon;
  view.sorry.visible = !isComingSoon && breakingLimitReached;
  view.offer.visible = !isComingSoon && !breakingLimitReached;
  view.timer.visible = false;
  if (isComingSoon)
    return countdown(host, {
      to: () => startsAt,
      tick: (left) => (view.startsIn.text = timeLeftText(host, left)),
      done: () => host.start((me) => updatePiggy(me, piggy.id)),
    });

  view.icon.picture = piggy.assets.scrollPiggyImageUrl;
  view.icon.node.color = colorOf(breakingLimitReached ? '#80708c' : '#ffffff');
  if (breakingLimitReached) return showExpiry(host, view, piggy);
  view.maxedOut.visible = piggy.capReached;
  view.name.visible = !piggy.capReached;
  view.name.text = words(host, `piggy_name_${piggy.type}`);
  view.buy.visible = view.buy.enabled = option !== undefined;
  await Promise.all([showOffer(host, view, piggy, countFrom), option && showOptionPrice(host, view, option)]);
  view.tag.visible = false; // the piggy's own badge tells the discount
}

export async function showShelf(host: Host, { content, side }: ArenaPlaces): Promise<Display | undefined> {
  const views = Promise.all([build(host, Shelf, content), build(host, Bundle, side)]);
  const [view, bundleView] = (await required(host, 'Required shelf resource task result failed.', views)) ?? [];
  if (!view || !bundleView) return undefined;
  view.header.text = words(host, 'piggy_shelf_header');
  const bank = host.get(piggyBank);

  const icons = new Map<string, SceneNode>();
  const iconCame = new Signal();
  const amountsSeen = new Map<string, number>();
  const shelf = rows(host, view.scroll, ScrollItem, (row, piggy: Piggy, me) => {
    icons.set(piggy.id, row.icon.node);
    me.own(() => icons.delete(piggy.id));
    iconCame.emit();
    const countFrom = amountsSeen.get(piggy.id);
    amountsSeen.set(piggy.id, amountIn(piggy));
    return showRow(me, row, piggy, countFrom);
  });

  const showBank = async ({ piggies, bundle }: Bank) => {
    shelf.show(piggies);
    bundleView.bundle.visible = bundle !== undefined && bundle.piggyIds.length > 1;
    if (!bundle) return;
    for (const type of ['cards', 'coins', 'gems'] as const)
      bundleView[type].visible = piggies.some((piggy) => piggy.type === type && bundle.piggyIds.includes(piggy.id));
    bundleView.title.text = words(host, 'piggy_bundle', plural(host, 'piggy_{0}', bundle.piggyIds.length));
    await showOptionPrice(host, bundleView, bundle.option);
  };
  bank.watch(host, showBank);

  /** While bought piggies are broken, the shelf and all its buttons are away. */
  const sell = (option: PageOption, piggies: readonly Piggy[]) =>
    host.run(async (me) => {
      const releaseBalance = me.own(me.get(wallet).hold());
      const rewards = await purchase(me, option);
      if (!rewards) return;
      view.shelf.visible = side.visible = false;
      try {
        for (const piggy of piggies)
          await breakBoughtPiggy(me, content, piggies.length > 1 ? piggy : { ...piggy, rewards }, releaseBalance);
      } finally {
        view.shelf.visible = side.visible = true;
        markBought(host, piggies);
      }
    });

  host.on(shelf.tapped, ([what, piggy]) => {
    ensurePiggyIsVisible(view.scroll, bank.value.piggies.indexOf(piggy));
    if (what === 'info') return showPiggyInfo(host, piggy);
    log.info(`Piggy buy button clicked. Piggy id: ${piggy.id}`);
    return piggy.option && sell(piggy.option, [piggy]);
  });
  host.on(bundleView.buy.tapped, () => {
    const { piggies, bundle } = bank.value;
    return (
      bundle &&
      sell(
        bundle.option,
        piggies.filter(({ id }) => bundle.piggyIds.includes(id)),
      )
    );
  });

  return {
    done: reaches(host, bank, ({ piggies }) => piggies.length === 0),
    async iconOf(piggyId) {
      ensurePiggyIsVisible(
        view.scroll,
        bank.value.piggies.findIndex(({ id }) => id === piggyId),
        false,
      );
      while (!icons.has(piggyId)) if ((await host.choice({ iconCame, late: after(2000) }))[0] === 'late') break;
      return icons.get(piggyId);
    },
  };
}
