import { coinsWorthBets, grant } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { seasonal } from '../../../stand-in/time.ts';
import { InboxServer } from './server.ts';

operators({ on: ['InboxNotifications'] });

/** The mascot brings something every day. */
export const mascotOf = seasonal('mascotGift', { days: 1 }, () => ({ isCollected: false }));
const giftOf = (player: Player) => [coinsWorthBets(player, 10)];

export const inboxStandIn = standIn(InboxServer, {
  mascotGift(player) {
    if (mascotOf(player).isCollected) return {};
    const skuUnits = giftOf(player).map(({ skuId, skuData }) => ({ skuId, amount: skuData.amount ?? 0 }));
    return { gift: { bonusTypeId: 'NESSA_BONUS', skuUnits } };
  },
  collectMascotGift(player) {
    const today = mascotOf(player);
    if (today.isCollected) refuse(409, 'The mascot comes again tomorrow.');
    today.isCollected = true;
    return { bonusTypeId: 'NESSA_BONUS', rewards: grant(player, giftOf(player)) };
  },
});
