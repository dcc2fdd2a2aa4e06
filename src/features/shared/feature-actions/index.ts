import { feature } from '../../../framework/feature.ts';
import { Arrival } from '../../../lobby/api.ts';
import { BonusPanel } from '../../../lobby/bottom-bar/api.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { actions } from './actions.ts';
import { followPopupLinks } from './deep-links.ts';

async function triggerOffers(host: Host, occasion: { trigger: string }): Promise<void> {
  if (isServed(host, PersonalOffers.triggerOffers)) await host.ask(PersonalOffers.triggerOffers, occasion);
}

export default feature({
  always: [
    ...actions,
    followPopupLinks,
    answer(BonusPanel, { triggerOffers }),
    answer(Arrival, { triggerReturnToLobbyOffer: (host) => triggerOffers(host, { trigger: 'RETURN_TO_LOBBY' }) }),
  ],
});
