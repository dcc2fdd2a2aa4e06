import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { OfferPopups, personalOffers } from '../api.ts';
import { showRevealYourDeal } from './popup.ts';
import { actualizeSelections } from './selection.ts';

const log = logger('RydRootController', Category.FEATURE);

/** Not before the server has told which offers there are. */
const followOffers = (host: Host) => host.on(host.get(personalOffers).activeOffersChanged, () => actualizeSelections(host));

export default feature({
  always: [
    answer(OfferPopups, { REVEAL_YOUR_DEAL: showRevealYourDeal }),
    followOffers,
    () => log.info('Feature [RevealYourDeal] is started successfully!'),
  ],
});
