import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { OfferPopups } from '../personal-offers/api.ts';
import { FeatureOffers } from './api.ts';
import { goOnAfterLatePayment, preloadOffer, showPersonalOffer, trigger } from './flow.ts';

export default feature({
  always: [
    answer(FeatureOffers, { trigger }),
    answer(OfferPopups, { FEATURE_OFFER: showPersonalOffer, preloadFeatureOffer: preloadOffer }),
    goOnAfterLatePayment,
  ],
});
