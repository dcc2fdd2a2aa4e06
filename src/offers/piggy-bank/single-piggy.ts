/** One large piggy: for sale, and under the hammer. */

import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { coinsArrive } from '../../framework/motion/coins.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { build, button, counted, holder, label, picture, sceneView, states, type ViewOf } from '../../framework/views/view.ts';
import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import { mapped, reaches, stateSwitch } from '../../runtime/observable.ts';
import { play, wait } from '../../runtime/steps.ts';
import { wallet } from '../../runtime/wallet.ts';
import type { PageOption } from '../../store/pages/api.ts';
import { loadPrices, priceOf } from '../../store/payments/api.ts';
import { flyRewards, showRewards } from '../../store/rewards/api.ts';
import { piggyArenaBanners } from './api.ts';
import type { ArenaPlaces, Display } from './arena.ts';
import { log, markBought, piggyBank, purchase } from './bank.ts';
import { getPiggyById, type Piggy } from './model.ts';
import { offerParts, required, showOffer } from './offer-parts.ts';

const cracks = ['ShowFirstClick', 'ShowSecondClick', 'ShowThirdClick'] as const;

const SinglePiggy = sceneView('Piggy/Arena/sceneSinglePiggy.object', {
  ...offerParts,
  piggy: states('singlePiggy', 'ShowForSale', 'ShowBreaking', ...cracks, 'ShowBroken'),
  image: picture('piggyImage', 'fit'),
  stage: picture('stageHolder', 'fit'),
  marketingBadge: picture('marketingBadge', 'fit'),
  maxOut: states('maxOutBadge', 'none', 'coins', 'cards'),
  shards: states('shards', 'coins', 'cards', 'gems'),
  treasure: holder('treasure'),
  priceLayout: states('priceLayout', 'Center', 'Right'),
  wasPrice: label('wasPriceTxt'),
  price: label('priceTxt'),
  bundlePrice: label('bundlePriceTxt'),
  bucks: holder('iconSb'),
  buy: counted(button('buyBtn')),
  hit: button('btnPiggy'),
});
type SingleView = ViewOf<typeof SinglePiggy>;

const Banner = sceneView('Piggy/Arena/sceneBanner.object', { image: picture('bannerImage', 'fit') });

/** The arena is locked meanwhile. */
async function loadView(host: Host, into: SceneNode, piggy: Piggy): Promise<SingleView | undefined> {
  const locked = <T>(work: Promise<T>) => covered(host, (me) => me.wait(work));
  const opening = host.acquire(host.get(Game).content.open('Piggy/Arena'));
  if (!(await required(host, 'Required resource task result failed.', locked(opening)))) return undefined;
  const view = await required(host, 'Single piggy view is undefined.', locked(build(host, SinglePiggy, into)));
  if (!view) return undefined;
  view.image.picture = piggy.assets.singlePiggyImageUrl;
  view.stage.picture = piggy.assets.stageImageUrl;
  view.shards.state = piggy.type;
  return view;
}

/** The first banner that still runs decides: without an address, there is none. */
async function showBanner(host: Host, into: SceneNode): Promise<void> {
  const url = host.get(piggyArenaBanners).value.find(({ expiration }) => expiration > clock.now())?.url;
  try {
    if (url) (await build(host, Banner, into)).image.picture = url;
  } catch (error) {
    if (host.ended) throw error;
    log.error('Required banner resource task result failed.', error);
  }
}

async function showPrice(host: Host, view: SingleView, option: PageOption): Promise<void> {
  await loadPrices(host, [option]);
  view.price.text = view.bundlePrice.text = priceOf(host, option);
  view.wasPrice.text = option.hasPriceCut ? priceOf(host, option, option.oldCost) : '';
  view.priceLayout.state = option.hasPriceCut ? 'Right' : 'Center';
  view.bucks.hidden = option.currencyId !== 'GLIM_BUCKS';
}

function showForSale(host: Host, view: SingleView, piggy: Piggy): Promise<unknown> {
  view.marketingBadge.picture = piggy.assets.marketingBadgeUrl;
  view.maxOut.state = !piggy.capReached ? 'none' : piggy.type === 'cards' ? 'cards' : 'coins';
  view.buy.visible = piggy.option !== undefined;
  return Promise.all([showOffer(host, view, piggy), piggy.option && showPrice(host, view, piggy.option)]);
}

/** Three taps crack it, the fourth breaks it. The balance has waited for the coins that fly out. */
async function breakPiggy(host: Host, view: SingleView, { rewards }: Piggy, releaseBalance: Undo): Promise<void> {
  view.piggy.state = 'ShowBreaking';
  const hit = async () => {
    for (const crack of cracks) {
      await host.next(view.hit.tapped);
      view.piggy.state = crack;
    }
    await host.next(view.hit.tapped);
  };
  await Promise.all([hit(), showRewards(host, view.treasure, rewards)]); // the first taps count while the treasure still loads
  await host.animate(play(view.piggy, 'ShowBroken'));
  await Promise.all([flyRewards(host, view.treasure, rewards), host.animate(coinsArrive, releaseBalance, wait(900))]);
}

/** For a piggy that was bought from the shelf. */
export const breakBoughtPiggy = (host: Host, into: SceneNode, piggy: Piggy, releaseBalance: Undo): Promise<void> =>
  host.run(async (me) => {
    const view = await loadView(me, into, piggy);
    if (view) await breakPiggy(me, view, piggy, releaseBalance);
  });

/** For a player with one piggy. It is done when that is broken, or has expired. */
export async function showSinglePiggy(host: Host, { content, side }: ArenaPlaces, first: Piggy): Promise<Display | undefined> {
  const view = await loadView(host, content, first);
  if (!view) return undefined;
  await showBanner(host, side);

  const bank = host.get(piggyBank);
  const piggy = mapped(bank, (now) => getPiggyById(now, first.id));
  const sale = host.child();
  stateSwitch(sale, piggy, (me, now) => now && showForSale(me, view, now));

  const done = new Promise<void>((resolve) => {
    sale.start((me) => reaches(me, piggy, (now) => !now || now.startsAt !== undefined).then(() => resolve()));
    host.on(view.buy.tapped, () =>
      host.run(async (me) => {
        log.info('Piggy buy button clicked.');
        const offered = getPiggyById(bank.value, first.id);
        const releaseBalance = me.own(me.get(wallet).hold());
        const rewards = offered?.option && (await purchase(me, offered.option));
        if (!offered || !rewards) return;
        sale.end();
        markBought(me, [offered]);
        view.buy.enabled = false;
        await breakPiggy(me, view, { ...offered, rewards }, releaseBalance).finally(resolve);
      }),
    );
  });
  return { done, iconOf: async () => view.image.node };
}
