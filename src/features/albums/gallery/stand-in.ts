/** The server's side: which cards have come lately. */

import { segments } from '../../../runtime/server/flags.ts';
import { operators } from '../../../stand-in/operators.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { CardHistoryServer } from '../glim-cards/api.ts';
import { cardHistoryOf } from '../glim-cards/collection.stand-in.ts';

export const cardHistoryStandIn = standIn(CardHistoryServer, {
  cards: (player) => ({ cards: cardHistoryOf(player).cards }),
  newCards: (player) => ({ newCardsCounter: cardHistoryOf(player).unseen }),
  count: (player) => cardHistoryOf(player).cards.length,
  seen(player) {
    cardHistoryOf(player).unseen = 0;
    return {};
  },
});

operators({ on: [segments.SHOW_GALLERY_ALBUM_EXPIRATION] });
