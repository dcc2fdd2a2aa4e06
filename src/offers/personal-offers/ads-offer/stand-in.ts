import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsWorthBets, item } from '../../../stand-in/inventory.ts';
import { days, hours } from '../../../stand-in/time.ts';
import { adReward } from '../../ads/stand-in.ts';
import { surpriseOffer } from '../stand-in.ts';

/** A film pays for it. It waits for players who come back from a machine. */
surpriseOffer('ADVERTISEMENT_OFFER', ['AdvertisementOffer', 'AdvertisementMonetization'], {
  templateId: 'film',
  triggers: ['RETURN_TO_LOBBY'],
  lastsMs: hours(2),
  againAfterMs: days(1),
  takeOrLeave: true,
  options: (player) => [
    {
      cost: 0,
      currency: 'FREE',
      items: [item(SkuId.GEMS, 15), coinsWorthBets(player, 10), item(SkuId.GLIM_CLUB_POINTS, 20)],
    },
  ],
});
adReward('PERSONAL_OFFER', (_, { offerId }) => ({ rewardId: String(offerId), lasts: hours(1) }));
