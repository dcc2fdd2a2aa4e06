import { changePlace, whole } from '../../engine/layout/layout.ts';
import { hasFlag } from '../../framework/feature.ts';
import { popup } from '../../framework/popups/popup.ts';
import { bindLootBoxRegulation } from '../../framework/toolkit/regulation.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { closes, counted, holder, label, picture, states, type View } from '../../framework/views/view.ts';
import { clock, countdown } from '../../runtime/clock.ts';
import { days } from '../../runtime/durations.ts';
import type { Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { after } from '../../runtime/signal.ts';
import { tooLong } from '../../runtime/too-long.ts';
import { loadExtraBenefits, pageTimerText, showBenefit, showExtraBenefits } from '../../store/benefits/api.ts';
import { type PageOption, type PaymentPage, visibleBenefits } from '../../store/pages/api.ts';
import { showReward } from '../../store/rewards/api.ts';
import { buyButtonParts, showOptionPrice } from '../../store/selling/api.ts';
import { badgeOf, mainBenefitsOf } from './benefits.ts';
import { buyOffer, followStock, offerPopup, sellUntilOver, type Showing, stockText } from './offer-flow.ts';
import { titleOf } from './offer.ts';

const MAX_DAYS_TO_SHOW_TIMER = 3;
/** By the number of extra benefits. */
const layouts = ['alone', 'withOneExtra', 'withTwoExtras', 'withExtras'] as const;

const parts = {
  ...timerParts,
  ...buyButtonParts,
  close: counted(closes('closeBtn', 'CLOSE')),
  title: label('titleTxt'),
  background: picture('customBackground'),
  hero: picture('offerHero', 'fit'),
  main: holder('mainBenefits'),
  extras: holder('extraBenefits'),
  layout: states('benefitsLayout', ...layouts),
  frame: holder('personalOffer'),
  content: holder('content'),
  couponApplied: holder('couponAppliedBadge'),
  couponTime: label('couponTimeTxt'),
  limit: label('limitTxt'),
  lootBox: holder('lootBoxHolder'),
};

/** A benefit without others is as large as there is room for it. Upright the popup is only as high as what it holds. */
function standAlone({ main, layout, frame, content }: View<typeof parts>): void {
  const units = (length: number) => ({ share: 0, units: length });
  changePlace(main, 'all', { scale: 1.8, fit: 0.96 / 1.8 });
  changePlace(layout, 'all', { size: [whole, units(280)] });
  changePlace(frame, 'upright', { size: [units(620), units(890)] });
  changePlace(content, 'upright', { size: [units(540), units(370)] });
  changePlace(layout, 'upright', { offset: [0, -66] });
  changePlace(main, 'upright', { scale: 1.6, fit: 0.9 / 1.6 });
}

/** What stands beside the main benefits. */
const extrasOf = ({ pageType, dynamicAssetId }: PaymentPage, option: PageOption) => {
  const mains = mainBenefitsOf(option);
  const benefits = visibleBenefits(option).filter((benefit) => !mains.includes(benefit));
  return { paymentPageType: pageType, assetId: dynamicAssetId, benefits, withStamps: true, withSideBenefits: true };
};

async function showBenefits(host: Host, view: View<typeof parts>, page: PaymentPage, option: PageOption): Promise<void> {
  const hasCoupons = hasFlag(host, 'store-coupons.feature-available');
  const mains = mainBenefitsOf(option);
  const extras = extrasOf(page, option);
  const count = extras.benefits.length;
  const [first] = mains;
  const couponEnd = (hasCoupons && first?.isAmountUpgraded && first.isCouponApplied && first.couponEndDate) || Infinity;
  const hasTimer = couponEnd < clock.now() + days(MAX_DAYS_TO_SHOW_TIMER);
  view.couponApplied.visible = hasTimer || Boolean(hasCoupons && first?.isAmountUpgraded && option.hasPriceCoupon);
  if (hasTimer) countdown(host, { to: () => couponEnd, tick: (left) => (view.couponTime.text = pageTimerText(host, left)) });
  view.layout.state = layouts[count] ?? 'withExtras';
  if (count === 0) standAlone(view);
  for (const benefit of mains)
    await showBenefit(host, view.main, 'large', benefit, {
      size: 'LARGE',
      viewType: mains.length > 1 ? 'REGULAR' : 'FULL',
      sale: badgeOf(benefit, option, hasCoupons),
      showSaleUpon: after(450),
    });
  if (count > 0) await showExtraBenefits(host, view.extras, extras);
}

const heroes: Readonly<Record<string, string>> = { [SkuId.COINS]: 'PersonalOffers/coins', [SkuId.GEMS]: 'PersonalOffers/gems' };
/** What the player buys, as large as the popup has room for it. */
async function showHero(host: Host, into: View<typeof parts>['hero'], option: PageOption): Promise<void> {
  const [main = option.benefits[0]] = mainBenefitsOf(option);
  const hero = main ? heroes[main.skuId] : heroes[SkuId.COINS];
  if (hero || !main) into.picture = hero ?? '';
  else await showReward(host, { icon: into.node }, main);
}

const OfferPopup = popup('PersonalOffers/scenePersonalOffer@.object', parts, async (view, showing: Showing, host) => {
  const { offer, page, option } = showing;
  view.title.text = titleOf(host, offer);
  await showHero(host, view.hero, option);
  followStock(host, offer, (left) => {
    view.limit.text = stockText(host, offer);
    view.buy.enabled = left !== 0;
  });
  showTimer(host, view, () => offer.endTime);
  bindLootBoxRegulation(host, view.lootBox, { alignment: 'right-down' });
  if (page.dynamicAssetId) host.start((me) => bindImage(me, { assetId: page.dynamicAssetId, assetName: 'background' }, view.background));
  await showOptionPrice(host, view, option, (now, me) => showBenefits(me, view, page, now));
  showing.onShown();
  return sellUntilOver(host, showing, view.buy.tapped, () => buyOffer(host, showing, option));
});

/** Milliseconds: then the offer opens with what has come. */
const longestLoad = 5000;

export const showDefaultOffer = offerPopup({
  name: 'personal_offer',
  popup: OfferPopup,
  async load(host, { page, option }) {
    const extras = extrasOf(page, option);
    if (extras.benefits.length > 0) await Promise.race([host.attempt(loadExtraBenefits(host, extras)), host.next(tooLong(longestLoad))]);
    return {};
  },
});
