/*
 * Fills the deals tab: personal offers first, then in-app messages, then a banner for the store,
 * under a header that leads to the news and the gift. Changes of offers or messages run update,
 * which gathers the rows again; each row is then drawn by its kind, and openItem decides where a
 * tap leads. Two hosts run through the code: the tab's own holds the views and watchers, while the
 * owner runs what a tap opens.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { opened } from '../../../framework/screen/outlets.ts';
import { filling } from '../../../framework/screen/place.ts';
import { playSidePanelCoinsFly } from '../../../framework/toolkit/side-panel-coins.ts';
import { canExecuteAction, executeAction } from '../../../framework/user-actions.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, holder, label, list, picture, sceneView, states, type View } from '../../../framework/views/view.ts';
import { inappAnchors, SidePanelOutlet } from '../../../machine/side-panel/api.ts';
import { displayKindOf, PersonalOffers, personalOffers, titleOf } from '../../../offers/personal-offers/api.ts';
import { answeredNow, isServed } from '../../../runtime/bus.ts';
import { roughTimeWithSeconds } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { latest } from '../../../runtime/turns.ts';
import { playerGrew } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { GlimStore } from '../../../store/api.ts';
import { benefitTexts } from '../../../store/benefits/api.ts';
import { getFirstMainBenefit } from '../../../store/pages/api.ts';
import { priceWithSign } from '../../../store/payments/api.ts';
import { collectRewards, getCoinsAmount, showReward, type Sku } from '../../../store/rewards/api.ts';
import { TileMessages } from '../../../store/tiles/api.ts';
import { type InAppMessage, messagesNow } from '../../shared/in-app-messages/api.ts';
import { NewsFeed } from '../../social/news-feed/api.ts';
import { openInapp, openNews } from './inapps.ts';
import { dealTypes, type Deal, gatherDeals, promoPicture, triggerDeals } from './offers.ts';

const log = logger('SidePanelDeals', Category.PAYMENTS);

const Deals = sceneView('MachineSidePanel/Deals/sceneDeals@.object', { header: holder('headerHolder'), items: list('contentContainer') });
const Header = sceneView('MachineSidePanel/Deals/sceneHeader@.object', {
  news: button('newsFeedBtn'),
  gift: button('giftBtn'),
  giftIcon: states('giftIcon', 'embedded', 'dynamic'),
  giftPicture: holder('giftDynamicIconHolder'),
});
/**
 * One set of parts serves all three row scenes, so a single callback can draw any kind of row.
 */
const itemParts = {
  open: button('itemBtn'),
  look: states('item', 'MIRRORED_OFFERS', 'SEASONAL_OFFER', 'LIMITED_STOCK_OFFER', 'REGULAR'),
  title: label('titleTxt'),
  icon: holder('iconHolder'),
  picture: picture('pictureHolder', 'pan'),
  amount: label('amountTxt'),
  price: label('priceTxt'),
  left: label('leftTxt'),
};
const item = (name: string) => sceneView(`MachineSidePanel/Deals/scene${name}.object`, itemParts);
const scenes = { offer: item('OfferItem'), inapp: item('InAppItem'), promo: item('PromoBanner') };

/**
 * The kind decides three things: the scene of the row, how it is drawn and what a tap opens. A new
 * kind needs a place in each.
 */
type Row = { readonly id: string } & (
  | { readonly kind: 'offer'; readonly deal: Deal }
  | { readonly kind: 'inapp'; readonly message: InAppMessage }
  | { readonly kind: 'promo' }
);

/**
 * Fills the row of an offer. The option must have at least one benefit, since the first one stands
 * in where no main benefit is found.
 */
async function showDeal(host: Host, view: View<typeof itemParts>, { offer, option }: Deal): Promise<void> {
  const { endTime, record } = offer;
  const main = getFirstMainBenefit(option) ?? option.benefits[0]!;
  // A type that is not among dealTypes gets the REGULAR look.
  view.look.state = dealTypes.find((type) => type === record.offerTypeId) ?? 'REGULAR';
  view.title.text = titleOf(host, offer);
  const { amount, iconAmount } = benefitTexts(host, main, 'COMPACT');
  view.amount.text = displayKindOf(offer) === 'REVEAL_YOUR_DEAL' ? '?' : amount || iconAmount; // the card is still face down
  view.price.text = priceWithSign(host, option);
  // Limited stock shows how many are left, and other offers show their time. A limited offer that
  // comes without a count shows the time as well.
  if (offer.purchasesLeft !== undefined && record.offerTypeId === 'LIMITED_STOCK_OFFER') {
    // The count is read from the offer at each call, so a later change of state can show another
    // number.
    const showStock = () => void (view.left.text = words(host, 'tiles_left', offer.purchasesLeft!));
    showStock();
    host.on(host.get(personalOffers).offerGroupStateChanged, showStock);
  } else showTimeLeft(host, view.left, endTime, roughTimeWithSeconds);
  // If this fails, the whole promise fails, and dealsTab hides the row.
  await showReward(host, view, main);
}

/**
 * Serves both the tap on a row and the action inside drawn content, so the two lead to the same
 * place. The promise lasts as long as the request it makes.
 */
function openItem(host: Host, row: Row): Promise<unknown> {
  if (row.kind === 'inapp') return openInapp(host, row.message);
  if (row.kind === 'promo') return host.ask(GlimStore.open, { tab: 'OFFERS', transactionSourceType: 'MACHINE_SIDE_PANEL_DEALS' });
  const how = { transactionSourceType: 'MACHINE_SIDE_PANEL_DEALS', showImmediately: true, popupTrigger: 'ICON' } as const;
  return host.ask(PersonalOffers.show, { offer: row.deal.offer, ...how });
}

/** `owner` outlives the tab: what a tap opens stays when the panel closes. */
export const dealsTab = (owner: Host) => async (host: Host, into: SceneNode) => {
  const view = await build(host, Deals, into);
  const shown = rows(
    host,
    view.items,
    ({ kind }: Row) => scenes[kind],
    (line, row, me) => {
      if (row.kind === 'offer')
        return showDeal(me, line, row.deal).catch((error: unknown) => {
          // An error after the row has ended is passed on and not logged as a fault of the offer.
          // In a living row it hides that row alone, and the others stay.
          if (me.ended) throw error;
          log.error('Failed to create exclusive offer tile view model:', error);
          line.look.visible = false;
        });
      if (row.kind === 'promo') return void (line.picture.picture = promoPicture);
      const { id, url, title, contentType } = row.message;
      // The row's button can be found under the message's id while the row lives. The entry is
      // taken out with the row, so that nobody is led to a button that has gone.
      const anchors = me.get(inappAnchors);
      anchors.set(id, line.open);
      me.own(() => anchors.delete(id));
      // Dynamic content is drawn by the tiles only if somebody answers for them; otherwise the row
      // falls back to its title and picture.
      const isDrawn = contentType === 'DYNAMIC_CONTENT' && isServed(me, TileMessages.loadContent);
      line.title.text = title && !isDrawn ? words(me, title) : '';
      line.picture.picture = isDrawn ? '' : url;
      if (!isDrawn) return;
      // The drawn content goes into the node of the picture, which was cleared above so that the
      // two don't overlap.
      const container = me.own(filling(line.picture.node));
      const onAction = () => void owner.run((one) => openItem(one, row));
      return me.ask(TileMessages.loadContent, { container, message: row.message, sizeMode: 'Fit', onAction });
    },
  );
  host.on(shown.tapped, ([, row]) => owner.run((me) => openItem(me, row)));

  const offers = host.get(personalOffers);
  let messages: readonly InAppMessage[] = [];
  // Gathering the deals takes time, so update goes through latest to keep an older result from
  // replacing a newer one. The messages are read after the wait, and are therefore the current
  // ones.
  const update = latest(host, async (me) => {
    const { deals, hasPromoBanner } = await gatherDeals(me, offers.publishedOffers);
    // Two deals, one message and the banner give four rows, in this order.
    shown.show([
      ...deals.map((deal): Row => ({ kind: 'offer', id: deal.id, deal })),
      ...messages.map((message): Row => ({ kind: 'inapp', id: message.id, message })),
      ...(hasPromoBanner ? [{ kind: 'promo', id: 'promo' } as const] : []),
    ]);
  });
  host.on(offers.activeOffersChanged, () => update());
  host.on(offers.publishedOffersChanged, () => update());
  messagesNow(host, 'DEALS_TAB').watch(host, (now) => {
    // Stored before update starts, because update reads this variable and gets no messages passed.
    messages = now;
    host.start(() => update());
  });
  // Started without waiting, so that the header's picture doesn't hold up the offers.
  host.start(() => dealsHeader(host, view.header, owner));
  host.on(host.get(playerGrew), () => offers.renewOldPages());
  // Comes last, so that the listeners above already hear the changes that renewing the pages
  // brings.
  await Promise.all([host.wait(offers.renewOldPages()), triggerDeals(host)]);
};

/**
 * Used both to decide whether the gift is shown and as the way out when it can't be collected
 * here.
 */
const giftAction = 'STORE_BONUS_OPEN_BUY_COINS';

/** The free coins of the store come right here. Whoever has had them reads in the store when there are new ones. */
async function takeGift(host: Host): Promise<void> {
  const fly = (skus: readonly Sku[]) => playSidePanelCoinsFly(host, getCoinsAmount(skus), opened(host, SidePanelOutlet));
  // A positive answer means that the coins were collected here, and nothing more is to be done.
  // Otherwise the action takes over.
  if (await collectRewards(host, fly, (me) => me.ask(GlimStore.collectBonus))) return;
  await executeAction(host, { id: 'daily-bonus', action: giftAction, actionData: '', source: 'IN_APP' });
}

/** Above the deals: the way to the news, and to the gift of the day. It takes no room where there is neither. */
async function dealsHeader(host: Host, into: SceneNode, owner: Host): Promise<void> {
  const header = await build(host, Header, into);
  const isGiftOn = hasFlag(host, 'gb20DealsTabDailyBonus');
  // Run again whenever one of the two services starts or stops answering. With the news served and
  // the gift off, the header stays and shows the news alone.
  const show = () => {
    header.news.visible = isServed(host, NewsFeed.open);
    header.gift.visible = isGiftOn && canExecuteAction(host, giftAction);
    into.visible = header.news.visible || header.gift.visible;
  };
  for (const leadsTo of [NewsFeed.open, GlimStore.open]) answeredNow(host, leadsTo).watch(host, show); // they may start later than the machine
  host.on(header.news.tapped, () => owner.run(openNews));
  host.on(header.gift.tapped, () => owner.run(takeGift));
  // From here on it is only about the gift's icon, which nobody sees without the flag.
  if (!isGiftOn) return;
  const hasCome = await bindImage(host, { assetId: 'msp_daily_bonus', assetName: 'gift_icon' }, header.giftPicture);
  // The embedded icon remains when the dynamic picture doesn't come.
  header.giftIcon.state = hasCome ? 'dynamic' : 'embedded';
}
