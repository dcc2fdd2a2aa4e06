/** Offers that the server makes for one player: `await host.ask(PersonalOffers.triggerAndShow, { triggerType: 'RUN_OUT_OF_GEMS' })`. */

import { event, request, topic } from '../../runtime/bus.ts';
import type { TransactionSourceType } from '../../runtime/server/kinds.ts';
import type { BuyOfferPopupResult, PopupTriggerType } from '../../store/api.ts';
import type { PersonalOffer } from './offer.ts';

export { displayKindOf, featureTypeOf, type PersonalOffer, titleOf } from './offer.ts';
export { personalOffers } from './service.ts';

export interface HowToShow {
  /** The offer's own unless said. */
  readonly transactionSourceType?: TransactionSourceType;
  /** Where the asker is, without waiting for its turn among the things that the player has not asked for. */
  readonly showImmediately?: boolean;
  readonly showWithOverlay?: boolean;
  /** False does not let the news of a login go first. */
  readonly waitForLoginInApps?: boolean;
  readonly popupTrigger?: PopupTriggerType;
}
export interface TriggerRequest {
  readonly triggerType: string;
  /** Takes back the take-or-leave offers of this trigger first. */
  readonly cancelExisting?: boolean;
  /** All unless said. */
  readonly offerTypes?: readonly string[];
}

const notShown: BuyOfferPopupResult = { is: 'notShown' };

export const PersonalOffers = topic('PERSONAL_OFFERS', {
  openByTemplateId: request<Pick<HowToShow, 'transactionSourceType' | 'popupTrigger'> & { offerTemplateId: string; withOverlay?: boolean }>(
    'OPEN_PERSONAL_OFFER_BY_TEMPLATE_ID',
  ),
  show: request<HowToShow & { offer: PersonalOffer | undefined }, BuyOfferPopupResult>('EVENT_SHOW_OFFER', notShown),
  /** Answers whether the server has made any. */
  trigger: request<TriggerRequest, boolean>('EVENT_TRIGGER_OFFER', false),
  triggerAndShow: request<TriggerRequest & HowToShow, BuyOfferPopupResult>('EVENT_TRIGGER_AND_SHOW_OFFER', notShown),
  /** Shows the offers that wait for this occasion, if there are any. */
  triggerOffers: request<{ trigger: string }>('TriggerOffers'),
  /** Every popup tells it, so that the offer doesn't come by itself again. */
  shown: event<{ offerId: string }>('PersonalOfferShown'),
});

export interface OfferDisplay {
  readonly offer: PersonalOffer;
  readonly transactionSource: TransactionSourceType;
  readonly popupTrigger: PopupTriggerType;
  readonly withOverlay: boolean;
  /** The player waits for it, so that it may stand above another offer. */
  readonly isImmediate: boolean;
}
const offerPopup = (name: string) => request<OfferDisplay, BuyOfferPopupResult>(name, notShown);

/** Each kind of offer has its popup in a module of its own. Without that module the default one shows it. */
export const OfferPopups = topic('PERSONAL_OFFER_POPUPS', {
  DEFAULT: offerPopup('ShowDefaultOffer'),
  BUILD_YOUR_OFFER: offerPopup('ShowBuildYourOffer'),
  REVEAL_YOUR_DEAL: offerPopup('ShowRevealYourDeal'),
  LIMITED_STOCK: offerPopup('ShowLimitedStockOffer'),
  ADVERTISEMENT: offerPopup('ShowAdvertisementOffer'),
  FEATURE_OFFER: offerPopup('ShowFeatureOffer'),
  preloadFeatureOffer: request<OfferDisplay>('PreloadFeatureOffer'),
});
