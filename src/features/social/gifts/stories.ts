import { build, holder, label, sceneView } from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { showReward, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import { GiftCoupons, Gifts } from './api.ts';
import { collectCoupon } from './collect.ts';
import { FriendItem } from './selection.ts';
import { sendCards } from './send-cards.ts';

const Card = sceneView('SkuHandler/sceneSku.object', { icon: holder('skuHolder'), caption: label('skuTxt') });

/** Until there are albums, a few cards that look alike. */
function withCards(host: Host): Promise<number> {
  answer(GlimCards, {
    cardsToGive: () => Array.from({ length: 7 }, (_, i) => ({ albumId: i < 4 ? 50 : 51, id: i, duplicatesCount: 2 })),
    async drawCard(_, { into }) {
      const { icon, caption } = await build(host, Card, into);
      await showReward(host, { icon, caption }, skuOf(SkuId.GLIM_CARDS, 1));
      return into.children.at(-1);
    },
  })(host);
  return sendCards(host, new FriendItem({ id: '1', avatar: '' }));
}

async function allSent(host: Host): Promise<void> {
  const friendsIds = residents.slice(0, 5).map(({ id }) => String(id));
  await host.ask(GiftCoupons.send, { type: 'MYSTERY_GIFT', friendsIds });
  await host.ask(Gifts.send, { giftKind: 'MYSTERY_GIFT', groupKind: 'MYSTERY_GIFTS' });
}

export default stories(
  {},
  {
    'all sent': { opens: allSent, sees: 'timerTxt' },
    cards: { opens: withCards, sees: 'skuTxt' },
    coins: {
      opens: (host) => host.ask(GiftCoupons.showSendPopup, { giftKind: 'USER_TO_USER_COINS', groupKind: 'FRIEND_GIFTS' }),
      sees: 'friendBtn',
    },
    mystery: { opens: (host) => host.ask(Gifts.send, { giftKind: 'MYSTERY_GIFT', groupKind: 'MYSTERY_GIFTS' }), sees: 'friendBtn' },
    'gift by a link': { opens: (host) => collectCoupon(host, 'HARBOUR-LIGHTS'), sees: 'totalValueTxt' },
    'gift of somebody else': { opens: (host) => collectCoupon(host, '1-99'), sees: 'bodyTxt' },
  },
);
