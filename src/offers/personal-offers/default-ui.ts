import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { OfferPopups } from './api.ts';

export default feature({
  always: [
    answer(OfferPopups, {
      DEFAULT: async (host, display) => (await host.wait(import('./default-popup.ts'))).showDefaultOffer(host, display),
    }),
  ],
});
