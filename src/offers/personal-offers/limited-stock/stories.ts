import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { PersonalOffers } from '../api.ts';
import { personalOffers } from '../service.ts';

const opens = (host: Host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: 'limitedStock' });

/** Others have bought the last one while this player still looks at it. */
async function sellsOut(host: Host): Promise<void> {
  host.start(opens);
  const offers = host.get(personalOffers);
  let offer = offers.allActiveOffers.find(({ isShown }) => isShown);
  for (; !offer; offer = offers.allActiveOffers.find(({ isShown }) => isShown)) await host.delay(100);
  offers.setOfferGroupState(offer, { offerId: offer.offerId, endTime: offer.endTime, purchasesLeft: 0 });
  offer.record.isGrouped = false; // so that nobody asks the server, which has some left
}
export default stories({ opens, sees: 'txt_number' }, { inStock: {}, soldOut: { opens: sellsOut, warns: /offer is not grouped/ } });
