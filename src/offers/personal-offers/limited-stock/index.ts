import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { OfferPopups } from '../api.ts';
import { showLimitedStockOffer } from './popup.ts';

const log = logger('LimitedStockOfferRootController', Category.FEATURE);

export default feature({
  always: [
    answer(OfferPopups, { LIMITED_STOCK: showLimitedStockOffer }),
    () => log.info('Feature [LimitedStockOffer] is started successfully!'),
  ],
});
