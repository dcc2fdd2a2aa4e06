import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { OfferPopups } from '../api.ts';
import { showBuildYourOffer } from './popup.ts';

const log = logger('ByoRootController', Category.FEATURE);

export default feature({
  always: [
    answer(OfferPopups, { BUILD_YOUR_OFFER: showBuildYourOffer }),
    () => log.info('Feature [BuildYourOffer] is started successfully!'),
  ],
});
