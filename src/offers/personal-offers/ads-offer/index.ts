import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { OfferPopups } from '../api.ts';
import { showAdsOffer } from './popup.ts';

const log = logger('AdsOfferRootController', Category.FEATURE);

export default feature({
  always: [answer(OfferPopups, { ADVERTISEMENT: showAdsOffer }), () => log.info('Feature [AdvertisementOffer] is started successfully!')],
});
