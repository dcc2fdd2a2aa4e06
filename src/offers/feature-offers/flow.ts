/** From the moment that calls for an offer until its popup has ended. */

import { interrupt } from '../../framework/screen/interrupt.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { AsyncSemaphore } from '../../runtime/turns.ts';
import { type BuyOfferPopupResult, hasPaid, Payments, recoveredPayments } from '../../store/api.ts';
import { type Payment, showLateReceipts } from '../../store/payments/api.ts';
import { featureTypeOf, type OfferDisplay, PersonalOffers, personalOffers } from '../personal-offers/api.ts';
import { FeatureOffers, type FeatureOfferType, type TriggeredOffer } from './api.ts';
import {
  dataText,
  type FeatureOffer,
  type FeatureOfferData,
  forgetLoading,
  getActiveOption,
  prepareData,
  startOfferDataLoading,
} from './model.ts';
import { showOfferPopup } from './popup.ts';

const log = logger('FeatureOfferFlowController', Category.PAYMENTS);

/** These wait while another one is on the screen. The others are gone with the moment that called for them. */
const offersAllowedInQueue: ReadonlySet<FeatureOfferType> = new Set<FeatureOfferType>(['DOUBLE_OFFER', 'DECOY_OFFER', 'ROLLING_OFFER']);

/** One offer of each kind at a time. What the player has asked for may stand above one that came by itself. */
const locks = perSession(() => ({ regular: new AsyncSemaphore(1), immediate: new AsyncSemaphore(1) }));

function handleOfferResult(host: Host, offer: FeatureOffer, result: BuyOfferPopupResult): void {
  log.debug(`Offer showing result is ${result.is} for ${dataText(offer)}`);
  host.publish(FeatureOffers.closedWithResult, hasPaid(result));
  if (hasPaid(result)) host.publish(FeatureOffers.closedWithBuySuccess, offer.page.pageType);
}

/** Where options are sold one after the other, the next one opens before the player's eyes. */
async function isContinued(host: Host, { type, personalOffer }: FeatureOffer): Promise<boolean> {
  if (type !== 'ROLLING_OFFER' || !personalOffer) return false;
  const offers = host.get(personalOffers);
  await host.wait(offers.refresh('the next option'));
  return offers.allActiveOffers.includes(personalOffer);
}

async function showInTurn(host: Host, data: FeatureOfferData): Promise<BuyOfferPopupResult> {
  let bought: BuyOfferPopupResult | undefined;
  for (let isUnlocked = false; ; isUnlocked = true) {
    const offer = await prepareData(host, data);
    if (!offer || (data.type === 'ROLLING_OFFER' && !getActiveOption(offer))) {
      if (!bought) host.publish(FeatureOffers.closedWithResult, false); // whoever waits for its end needn't know how far it has come
      return bought ?? { is: 'notShown' };
    }
    log.info(`Showing offer ${dataText(data)}`);
    const isGift = getActiveOption(offer)?.currencyId === 'FREE';
    const result = await showOfferPopup(host, offer, isUnlocked);
    handleOfferResult(host, offer, result);
    const outcome = result.is === 'purchased' ? result.purchase.outcome : 'closed';
    if (outcome === 'delivered') bought = result;
    // What is paid, but not delivered yet, must not be for sale again. A gift that is refused was mostly taken on another device.
    else if (!isGift || outcome !== 'failed') return bought ?? result;
    forgetLoading(host, data); // its options have changed
    if (!(await isContinued(host, offer))) return bought ?? result;
  }
}

/** The next option opens after a late payment, too: nobody would look for the gift behind it. */
export function goOnAfterLatePayment(host: Host): void {
  const goOn = ({ extra: { pageType, offerId } }: Payment) => {
    if (pageType !== 'ROLLING_OFFER') return undefined;
    return interrupt(host, { rank: 'recovery', in: ['LOBBY', 'GAME'] }, async (me) => {
      await showLateReceipts(me);
      const offers = me.get(personalOffers);
      await me.wait(offers.refresh('the next option'));
      const offer = offers.allActiveOffers.find((one) => one.offerId === offerId);
      if (offer) await me.ask(PersonalOffers.show, { offer, showImmediately: true });
    });
  };
  host.on(host.get(recoveredPayments).replayed, goOn);
  host.on(Payments.purchasedUnseen, goOn);
}

async function offerTriggered(host: Host, data: FeatureOfferData, isImmediate: boolean): Promise<BuyOfferPopupResult> {
  const lock = host.get(locks)[isImmediate ? 'immediate' : 'regular'];
  if (lock.currentCount === 0 && !offersAllowedInQueue.has(data.type)) {
    log.info(`Another offer is on the screen, so this one is left out: ${dataText(data)}`);
    return { is: 'notShown' };
  }
  return lock.run(host, () => showInTurn(host, data));
}

export function trigger(host: Host, asked: TriggeredOffer | undefined): Promise<BuyOfferPopupResult> {
  const data = asked && ({ popupTrigger: 'INAPP', source: 'IN_APP', withOverlay: true, ...asked } satisfies FeatureOfferData);
  log.info(`Event bus trigger fired for offer ${dataText(data)}`);
  if (data) return offerTriggered(host, data, true);
  log.warn('Unable to trigger offer: no event data');
  return Promise.resolve({ is: 'notShown' });
}

const dataOf = ({ offer, popupTrigger, transactionSource, withOverlay }: OfferDisplay): FeatureOfferData => ({
  type: featureTypeOf(offer.record) ?? 'UNKNOWN',
  trigger: 'UNKNOWN',
  personalOffer: offer,
  popupTrigger,
  source: transactionSource,
  withOverlay,
});

export const showPersonalOffer = (host: Host, display: OfferDisplay): Promise<BuyOfferPopupResult> =>
  offerTriggered(host, dataOf(display), display.isImmediate);

/** Answers at once: whoever shows the offer waits for its data. */
export async function preloadOffer(host: Host, display: OfferDisplay | undefined): Promise<void> {
  if (!display) return log.warn('Unable to start data preload service: no event data');
  startOfferDataLoading(host, dataOf(display)).catch(() => {}); // told when it is shown
}
