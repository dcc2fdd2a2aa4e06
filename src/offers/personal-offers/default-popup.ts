import { bindImage } from '../../framework/dynamic-art.ts';
import { IFeatureProvider } from '../../framework/feature.ts';
import { showTimer, timerParts } from '../../framework/kit-views.ts';
import { bindLootBoxRegulation } from '../../framework/toolkit/regulation.ts';
import { button, closes, counted, holder, label, picture, popup, states, type View } from '../../framework/view.ts';
import { newId } from '../../runtime/base/bytes.ts';
import { at, clock, countdown } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { after } from '../../runtime/signal.ts';
import { words } from '../../runtime/words.ts';
import { buy, type BuyOfferPopupResult, DEFAULT_OFFER_TRIGGER } from '../../store/api.ts';
import { pageTimerText, showBenefit, showExtraBenefits } from '../../store/benefits/api.ts';
import {
  type Benefit,
  getBenefitsByType,
  monetizationDialogEvents,
  type PageOption,
  type PaymentPage,
  paymentPageAnalytics,
  saleCombination,
  type SaleCombination,
  visibleBenefits,
} from '../../store/pages/api.ts';
import { buyButtonParts, showOptionPrice } from '../../store/selling/api.ts';
import { type OfferDisplay, PersonalOffers } from './api.ts';
import { personalOffers } from './service.ts';

const log = logger('PersonalOfferPopup', Category.PAYMENTS);

const popupName = 'personal_offer';
const MAX_DAYS_TO_SHOW_TIMER = 3;
const describedSkus: readonly string[] = [SkuId.MACHINE_FEATURE_BONUS, SkuId.BET_BOOSTER];
const countedSkus: readonly string[] = [SkuId.COINS, SkuId.GEMS];

/** An amount and, where the offer leads with one, a described benefit beside it. */
export function mainBenefitsOf(option: PageOption): Benefit[] {
  const mains = getBenefitsByType(option, 'MAIN');
  const [amount, described] = [countedSkus, describedSkus].map((ids) => mains.find(({ skuId }) => ids.includes(skuId)));
  return amount && described ? [amount, described] : mains.slice(0, 1);
}

export function badgeOf(benefit: Benefit, option: PageOption, hasStoreCoupons: boolean): SaleCombination {
  if (!benefit.isAmountUpgraded) return 'NONE';
  if (hasStoreCoupons) return saleCombination(benefit, option);
  if (benefit.isDiscountApplied) return benefit.isCouponApplied ? 'DISCOUNT_AND_COUPON' : 'DISCOUNT';
  return benefit.isCouponApplied ? 'COUPON' : 'NONE';
}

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
  couponApplied: holder('couponAppliedBadge'),
  couponTime: label('couponTimeTxt'),
  limit: label('limitTxt'),
  lootBox: holder('lootBoxHolder'),
  buy: counted(button('buyBtn')),
};

async function showBenefits(host: Host, view: View<typeof parts>, page: PaymentPage, option: PageOption): Promise<void> {
  const hasCoupons = host.get(IFeatureProvider).isFeatureIdEnabled('storeCoupons');
  const mains = mainBenefitsOf(option);
  const benefits = visibleBenefits(option).filter((benefit) => !mains.includes(benefit));
  const [first] = mains;
  const couponEnd = (hasCoupons && first?.isAmountUpgraded && first.isCouponApplied && first.couponEndDate) || Infinity;
  const hasTimer = couponEnd < clock.now() + MAX_DAYS_TO_SHOW_TIMER * 86_400_000;
  view.couponApplied.visible = hasTimer || Boolean(hasCoupons && first?.isAmountUpgraded && option.hasPriceCoupon);
  if (hasTimer) countdown(host, { to: () => couponEnd, tick: (left) => (view.couponTime.text = pageTimerText(host, left)) });
  view.layout.state = layouts[benefits.length] ?? 'withExtras';
  for (const benefit of mains)
    await showBenefit(host, view.main, 'large', benefit, {
      size: 'LARGE',
      viewType: mains.length > 1 ? 'REGULAR' : 'FULL',
      sale: badgeOf(benefit, option, hasCoupons),
      showSaleUpon: after(450),
    });
  if (benefits.length > 0)
    await showExtraBenefits(host, view.extras, {
      paymentPageType: page.pageType,
      assetId: page.dynamicAssetId,
      benefits,
      withSideBenefits: true,
    });
}

interface Showing extends OfferDisplay {
  readonly page: PaymentPage;
  readonly option: PageOption;
  onShown(): void;
}

const OfferPopup = popup('PersonalOffers/scenePersonalOffer@.object', parts, async (view, showing: Showing, host) => {
  const { offer, page, option, transactionSource: source } = showing;
  const titleKey = `offers_title_${offer.templateId}`;
  view.title.text = words(host, words(host, titleKey) === titleKey ? 'offers_title' : titleKey);
  view.hero.picture = option.benefits[0]?.skuId === SkuId.GEMS ? 'PersonalOffers/gems' : 'PersonalOffers/coins';
  const showLimit = () => {
    view.limit.text = offer.record.takeOrLeave
      ? words(host, 'offers_onlyNow')
      : offer.purchasesLeft === undefined
        ? ''
        : words(host, 'tiles_left', offer.purchasesLeft);
    view.buy.enabled = offer.purchasesLeft !== 0;
  };
  showLimit();
  host.on(host.get(personalOffers).offerGroupStateChanged, showLimit);
  showTimer(host, view, offer.endTime);
  bindLootBoxRegulation(host, view.lootBox, { alignment: 'right-down' });
  if (page.dynamicAssetId) host.start((me) => bindImage(me, { assetId: page.dynamicAssetId, assetName: 'background' }, view.background));
  await Promise.all([showOptionPrice(host, view, option), showBenefits(host, view, page, option)]);
  showing.onShown();
  // The timer is not heard during a purchase, whose result counts.
  for (;;) {
    const [what] = await host.choice({ buy: view.buy.tapped, late: at(offer.endTime) });
    if (what === 'late') return 'EXPIRED' as const;
    const purchase = await buy(host, option, { source, params: { offerId: offer.offerId }, refill: { GEMS: DEFAULT_OFFER_TRIGGER } });
    if (purchase.outcome === 'delivered' || purchase.outcome === 'pending') return purchase;
  }
});

export async function showDefaultOffer(host: Host, display: OfferDisplay): Promise<BuyOfferPopupResult> {
  const { offer, popupTrigger: trigger, withOverlay } = display;
  const { paymentPage: page, option, offerId, templateId } = offer;
  const dialog = monetizationDialogEvents(host, popupName, trigger, offer.record.paymentPageId, offerId);
  if (offer.isExpired) log.warn('Popup not opened due to timer expiration');
  if (offer.isExpired || !page || !option) return (dialog.impressionFail(), { is: 'notShown' });

  const analytics = paymentPageAnalytics(host, { guid: newId(), name: popupName, trigger });
  let isShown = false;
  function onShown() {
    log.info('Popup opened');
    isShown = true;
    analytics.logShown(page!, templateId);
    dialog.impressionSuccess();
    host.publish(PersonalOffers.shown, { offerId });
  }
  const answer = await host.show(OfferPopup.with({ overlay: withOverlay ? 'loading' : 'invisible' }), {
    ...display,
    page,
    option,
    onShown,
  });
  if (typeof answer === 'object') {
    if (answer.status === 'COMPLETED') analytics.logPurchased(page, option.optionId, answer.transactionId, templateId);
    dialog.completed();
    return { is: 'purchased', purchase: answer };
  }
  if (!isShown) return { is: 'notShown' };
  if (answer === 'EXPIRED') log.info('Popup closed due to timer expiration');
  else dialog.cancelled();
  analytics[answer === 'EXPIRED' ? 'logExpired' : 'logClosed'](page, templateId);
  return { is: 'closed' };
}
