import { SkuId } from '../../../runtime/server/kinds.ts';
import { item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { seeded } from '../../../stand-in/residents.ts';
import { days, hours } from '../../../stand-in/time.ts';
import { madeAt, raisedCoins, surpriseOffer } from '../stand-in.ts';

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
    items: [raisedCoins(player, 5, times), item(SkuId.GEMS, gems)],
  }));
}

surpriseOffer('REVEAL_YOUR_DEAL', ['RevealYourDeal'], {
  templateId,
  lastsMs: hours(10),
  againAfterMs: days(6),
  offerPriority: 4,
  options,
});
