import { feature } from '../../../framework/feature.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import { BonusPanel } from '../../../lobby/bottom-bar/api.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import { actions } from './actions.ts';
import { followPopupLink } from './deep-links.ts';

export default feature({
  always: [
    ...actions,
    followPopupLink,
    answer(BonusPanel, {
      async triggerOffers(host, args) {
        if (isServed(host, PersonalOffers.triggerOffers)) await host.ask(PersonalOffers.triggerOffers, args);
      },
    }),
  ],
});
