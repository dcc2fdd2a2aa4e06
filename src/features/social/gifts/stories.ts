import { ButtonNode } from '../../../engine/input/button.ts';
import { SpriteNode } from '../../../engine/nodes/sprite.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import { FriendItem } from './selection.ts';
import { sendCards } from './send-cards.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { collectCoupon } from './collect.ts';
import { GiftCoupons, Gifts } from './api.ts';
import { giveTo } from './stand-in.ts';

/** Until there are albums, a few cards that look alike. */
function withCards(host: Host): Promise<number> {
  answer(GlimCards, {
    cardsToGive: () => Array.from({ length: 7 }, (_, i) => ({ albumId: i < 4 ? 'harbour' : 'islands', id: `${i}`, duplicatesCount: 2 })),
    async drawCard(me, { into }) {
      const card = Object.assign(new ButtonNode(into.game), { layout: undefined });
      const picture = Object.assign(new SpriteNode(into.game), { shown: into.game.content.picture('ui/cards') });
      card.add(picture);
      into.add(host.own(card));
      return card;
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
    cards: { opens: withCards, sees: 'selectedCardBtn0' },
    coins: {
      opens: (host) => host.ask(GiftCoupons.showSendPopup, { giftKind: 'USER_TO_USER_COINS', groupKind: 'FRIEND_GIFTS' }),
      sees: 'friendBtn',
    },
    mystery: { opens: (host) => host.ask(Gifts.send, { giftKind: 'MYSTERY_GIFT', groupKind: 'MYSTERY_GIFTS' }), sees: 'friendBtn' },
    'gift by a link': { opens: (host) => collectCoupon(host, 'HARBOUR-LIGHTS') },
    'gift of somebody else': { opens: (host) => collectCoupon(host, '1-99') },
    arrives: { opens() {}, happens: (player) => giveTo(player, 'USER_TO_USER_COINS', residents[5]!), sees: 'noticeLineTxt' },
  },
);
