import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { PersonalOffers } from '../api.ts';
import { personalOffers } from '../service.ts';

const offerTemplateId = 'limitedStock';
const opens = (host: Host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId });

/** Others have bought the last one while this player still looks at it. */
async function sellsOut(host: Host): Promise<void> {
  host.start(opens);
  const offers = host.get(personalOffers);
  const shown = () => offers.allActiveOffers.find(({ isShown, templateId }) => isShown && templateId === offerTemplateId);
  let offer = shown();
  for (; !offer; offer = shown()) await host.delay(100);
  offers.setOfferGroupState(offer, { offerId: offer.offerId, endTime: offer.endTime, purchasesLeft: 0 });
  offer.record.isGrouped = false; // so that nobody asks the server, which has some left
}
export default stories({ opens, sees: 'txt_number' }, { inStock: {}, soldOut: { opens: sellsOut, warns: /offer is not grouped/ } });
