import { flag, int, list, maybe, moment, must, type Of, or, text } from '../../runtime/record.ts';
import { get, message, post, server } from '../../runtime/server.ts';

export const OfferRecord = {
  offerId: text,
  templateId: text,
  offerTypeId: or(text, 'UNKNOWN'),
  paymentPageId: int,
  takeOrLeave: flag,
  timeToFinishInSec: int,
  offerPriority: int,
  triggerId: or(text, 'UNKNOWN'),
  /** 0 for no limit. */
  maxPurchaseCount: int,
  currentPurchaseCount: int,
  activeOptionId: int,
  supportedTriggerIds: list(text),
  /** Its purchases are limited together with those of other offers. */
  isGrouped: maybe(flag),
  /** It opens without a tap. */
  isAutoDisplay: maybe(flag),
  needShowImmediately: flag,
  /** Of the feature whose own popup shows it. */
  featureOfferType: text,
};
export type OfferRecord = Of<typeof OfferRecord>;

const GroupState = { offerId: must(text), endTime: moment, purchasesLeft: int };
export type GroupState = Of<typeof GroupState>;

const Offers = { offers: list(OfferRecord) };

export const OffersServer = server('stage_data:personal_offers_service_path', {
  active: get('offers', {}, Offers),
  trigger: post('offers/trigger', { triggerId: must(text), offerTypeIds: list(text) }, Offers, { isRepeatable: true }),
  triggerByTemplate: post('offers/trigger-template', { templateId: must(text) }, { offer: maybe(OfferRecord) }, { isRepeatable: true }),
  cancel: post('offers/cancel', { offerId: must(text) }, {}, { isRepeatable: true }),
  groupStates: get('offers/groups', { offerIds: list(text) }, { states: list(GroupState) }),
});

export const ActiveOffersChanged = message('PERSONAL_OFFERS_CHANGED', Offers);
