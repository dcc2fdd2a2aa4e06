import { pulse, sound } from '../../../framework/motion/motion.ts';
import { bindLootBoxRegulation } from '../../../framework/toolkit/regulation.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { holder, label, states, type View } from '../../../framework/views/view.ts';
import { clock, roughTime } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { extraBenefitsOf, showExtraBenefits } from '../../../store/benefits/api.ts';
import { getFirstMainBenefit, type PageOption } from '../../../store/pages/api.ts';
import { rewardDescription } from '../../../store/rewards/api.ts';
import { buyButtonParts, showBenefitBadge, usePaymentPagePurchase } from '../../../store/selling/api.ts';
import { firstLockedClaimableId } from './model.ts';
import { buildPriceLabels } from './price-labels.ts';
import { reloadPrizeCrazeState } from './state.ts';
import type { ArenaVisit } from './visit.ts';

export const unlockParts = {
  ...buyButtonParts,
  offer: holder('unlockOffer'),
  offerTitle: label('unlockTitleTxt'),
  offerBenefit: label('unlockBenefitTxt'),
  discount: holder('discountLabelHolder'),
  coupon: holder('couponLabelHolder'),
  extraBenefits: states('extraBenefitsBox', 'hideExtraBenefitsBox', 'showExtraBenefitsBox'),
  extraBenefitsHolder: holder('extraBenefitsBoxHolder'),
  lootBoxHolder: holder('lootBoxRegulationHolder'),
};
type UnlockView = View<typeof unlockParts>;

async function showPriceLabels(host: Host, view: UnlockView, option: PageOption): Promise<void> {
  const { discount, coupon } = buildPriceLabels(option);
  const more = (percentage: number | undefined, otherwise: string) => (percentage ? `+${percentage}%` : otherwise);
  if (discount)
    await showBenefitBadge(host, view.discount, {
      type: 'DISCOUNT',
      benefitText: more(discount.percentage, '%'),
      descriptionText: words(host, 'prizeCraze_sale'),
    });
  if (!coupon) return;
  const name = words(host, coupon.isSeveral ? 'prizeCraze_coupons' : 'prizeCraze_coupon');
  const descriptionText = coupon.endDate ? roughTime(coupon.endDate - clock.now()) : name;
  await showBenefitBadge(host, view.coupon, { type: 'COUPON', benefitText: more(coupon.percentage, '%'), descriptionText });
}

async function showExtras(host: Host, view: UnlockView, option: PageOption): Promise<void> {
  const benefits = extraBenefitsOf(option);
  host.own(() => void (view.extraBenefits.isDisposed || (view.extraBenefits.state = 'hideExtraBenefitsBox')));
  const request = { paymentPageType: option.paymentPageType, benefits, withSideBenefits: false };
  if (benefits.length > 0 && (await showExtraBenefits(host, view.extraBenefitsHolder, request)))
    view.extraBenefits.state = 'showExtraBenefitsBox';
}

async function showOffer(host: Host, view: UnlockView, option: PageOption): Promise<void> {
  const main = getFirstMainBenefit(option);
  view.offerBenefit.text = main ? `+ ${rewardDescription(host, main)}` : '';
  // The law asks for the notice where money is paid.
  if (option.currencyId === 'MONEY') bindLootBoxRegulation(host, view.lootBoxHolder, { hAlignment: 'right', vAlignment: 'down' });
  await Promise.all([showPriceLabels(host, view, option), showExtras(host, view, option)]);
}

/** Sells the key to the locked prizes, for as long as there are any. */
export function offerUnlock(host: Host, view: UnlockView, visit: ArenaVisit): void {
  const isLocked = mapped(visit.state, (state) => state.isLocked);
  view.offer.visible = false;
  if (!visit.state.value.isLocked) return;

  visit.state.watch(host, (state) => {
    view.offerTitle.text = words(host, firstLockedClaimableId(state) ? 'prizeCraze_prizesWait' : 'prizeCraze_unlock');
  });
  host.on(visit.lockedMissionClaimAttempted, (tapped) => {
    host.start((me) => me.animate(pulse(view.buy)));
    host.start((me) => showTip(me, view.offer.visible ? view.offer : tapped, words(me, 'prizeCraze_unlockFirst')));
  });
  host.on(visit.purchased, () => host.start((me) => me.animate(sound('PrizeCraze/unlocked'))));

  // On the arena's host, not on that of the offer: the server unlocks before the purchase is through.
  const selling = usePaymentPagePurchase(host, {
    pageType: 'PRIZE_CRAZE',
    source: 'PRIZE_CRAZE_ARENA',
    view,
    withCache: true,
    isBuying: visit.isPurchaseInProgress,
    onPaymentLoaded: (option, _, shown) =>
      stateSwitch(shown, isLocked, (me, isOffered) => (view.offer.visible = isOffered) && showOffer(me, view, option)),
    async onDelivered() {
      await reloadPrizeCrazeState(host, 'RELOAD_OPTIMISTIC');
      visit.purchased.emit();
    },
  });
  host.start(() => selling);
}
