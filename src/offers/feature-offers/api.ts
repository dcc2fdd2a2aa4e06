import { event, request, topic } from '../../runtime/bus.ts';
import type { PaymentPageType, TransactionSourceType } from '../../runtime/server/kinds.ts';
import type { BuyOfferPopupResult, PopupTriggerType } from '../../store/api.ts';
import { dashPoints } from '../../store/dash-points/api.ts';

/** Offers whose popup belongs to a feature. A personal offer names its type as `featureOfferType`. */
export const featureOfferTypes = [
  'UNKNOWN',
  'ROLLING_OFFER',
  'DOUBLE_OFFER',
  'DECOY_OFFER',
  'SECOND_CURRENCY',
  'PUZZLE_GAME_OUT_OF_GEMS_OFFER',
] as const;
export type FeatureOfferType = (typeof featureOfferTypes)[number];

/** What the player has done that called for an offer. */
export type FeatureOfferTrigger = 'UNKNOWN' | 'SECOND_CURRENCY_INAPP_CLICK' | 'PUZZLE_GAME_OUT_OF_GEMS';

export interface TriggeredOffer {
  readonly type: FeatureOfferType;
  readonly trigger: FeatureOfferTrigger;
  readonly popupTrigger?: PopupTriggerType;
  /** Where the player was; in a message of ours unless said. */
  readonly source?: TransactionSourceType;
  /** So many gems are missing: only the smallest option that brings them is shown. */
  readonly missingGems?: number;
}

export const FeatureOffers = topic('FEATURE_OFFER', {
  /** Shows the offer where the player is, and answers what has come of it. */
  trigger: request<TriggeredOffer, BuyOfferPopupResult>('TriggerFeatureOffer', { is: 'notShown' }),
  /** Each time that a popup has ended: whether something was bought. */
  closedWithResult: event<boolean>('FEATURE_OFFER_CLOSED_WITH_RESULT'),
  closedWithBuySuccess: event<PaymentPageType>('FEATURE_OFFER_CLOSED_WITH_BUY_SUCCESS'),
  /** About each purchase, in this order. */
  boughtOfferId: event<string>('FeatureOfferId'),
  boughtQuantity: event<number>('FeatureOfferPaymentQuantity'),
  boughtCost: event<number>('FeatureOfferCost'),
  boughtTransactionId: event<string>('FeatureOfferTransactionId'),
});

/** The points that bought offers bring, for whoever shows the way of them. */
export const featureOfferPass = dashPoints({
  featureName: 'featureOffer',
  updateMessage: 'FEATURE_OFFER_POINTS_UPDATE',
  stateMessage: 'FEATURE_OFFER_POINTS_STATE',
  bundlesFeatureName: 'featureOffer',
});
