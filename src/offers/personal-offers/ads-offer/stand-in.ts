import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import { days, hours } from '../../../stand-in/time.ts';
import { adReward } from '../../ads/stand-in.ts';
import { personalOffer } from '../stand-in.ts';

/** A film pays for it. It waits for players who come back from a machine. */
personalOffer({
  templateId: 'film',
  offerTypeId: 'ADVERTISEMENT_OFFER',
  pageType: 'ADVERTISEMENT_OFFER',
  triggers: ['RETURN_TO_LOBBY'],
  lastsMs: hours(2),
  againAfterMs: days(1),
  suits: (player) => isOn(player, 'AdvertisementOffer') && isOn(player, 'AdvertisementMonetization'),
  takeOrLeave: true,
  isAutoDisplay: true,
  maxPurchaseCount: 1,
  options: (player) => [
    {
      cost: 0,
      currency: 'FREE',
      items: [item(SkuId.GEMS, 15), item(SkuId.COINS, 10 * usualBet(player)), item(SkuId.GLIM_CLUB_POINTS, 20)],
    },
  ],
});
adReward('PERSONAL_OFFER', (_, { offerId }) => ({ rewardId: String(offerId), lasts: hours(1) }));
