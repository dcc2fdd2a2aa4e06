import { SkuId } from '../../../runtime/server/kinds.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { seeded } from '../../../stand-in/residents.ts';
import { raised } from '../../../stand-in/sales.ts';
import { days, hours } from '../../../stand-in/time.ts';
import { madeAt, personalOffer } from '../stand-in.ts';

const templateId = 'reveal';
const deals = [
  { times: 2, gems: 20 },
  { times: 3, gems: 40 },
  { times: 5, gems: 80 },
];

/** All cost the same, and each offer has them in another order. */
function options(player: Player) {
  const chance = seeded(player.id, madeAt(player, templateId));
  const order = deals.map((deal) => ({ deal, place: chance.next(1000) })).sort((a, b) => a.place - b.place);
  return order.map(({ deal: { times, gems } }) => ({
    cost: 4.99,
    items: [raised(item(SkuId.COINS, 5 * (490_000 + 10_000 * player.level)), 'DISCOUNT', times), item(SkuId.GEMS, gems)],
  }));
}

personalOffer({
  templateId,
  offerTypeId: 'REVEAL_YOUR_DEAL',
  pageType: 'REVEAL_YOUR_DEAL',
  triggers: ['USER_LOGIN', 'SPECIAL_BONUS'],
  lastsMs: hours(10),
  againAfterMs: days(3),
  suits: (player) => isOn(player, 'RevealYourDeal'),
  maxPurchaseCount: 1,
  isAutoDisplay: true,
  offerPriority: 4,
  options,
});
