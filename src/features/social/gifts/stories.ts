import type { Host } from '../../../runtime/host.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { giveCards } from '../../albums/glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../../albums/glim-cards/seasons.stand-in.ts';
import { GiftCoupons, Gifts } from './api.ts';
import { collectCoupon } from './collect.ts';

async function allSent(host: Host): Promise<void> {
  const friendsIds = residents.slice(0, 5).map(({ id }) => String(id));
  await host.ask(GiftCoupons.send, { type: 'MYSTERY_GIFT', friendsIds });
  await host.ask(Gifts.send, { giftKind: 'MYSTERY_GIFT', groupKind: 'MYSTERY_GIFTS' });
}

export default stories(
  {},
  {
    'all sent': { opens: allSent, sees: 'timerTxt' },
    coins: {
      opens: (host) => host.ask(GiftCoupons.showSendPopup, { giftKind: 'USER_TO_USER_COINS', groupKind: 'FRIEND_GIFTS' }),
      sees: 'friendBtn',
    },
    mystery: { opens: (host) => host.ask(Gifts.send, { giftKind: 'MYSTERY_GIFT', groupKind: 'MYSTERY_GIFTS' }), sees: 'friendBtn' },
    'spare cards': {
      given(player) {
        const cards = cardsIn(currentAlbum()).slice(0, 6);
        giveCards(player, [...cards, ...cards], { triggerType: 'STORY' });
      },
      opens: (host) => host.ask(GiftCoupons.showSendPopup, { giftKind: 'GLIM_CARDS', groupKind: 'CARD_GIFTS' }),
      taps: ['friendBtn', 'selectBtn'],
      sees: 'cardsHolder',
    },
    'gift by a link': { opens: (host) => collectCoupon(host, 'HARBOUR-LIGHTS'), sees: 'coinsAddedTxt' },
    'gift of somebody else': { opens: (host) => collectCoupon(host, '1-99'), sees: 'bodyTxt' },
  },
);
