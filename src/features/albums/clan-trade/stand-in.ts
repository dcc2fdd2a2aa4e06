import { Random } from '../../../runtime/random.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { operators } from '../../../stand-in/operators.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { tradesGood } from '../../clans/wall/wall.stand-in.ts';
import { pictureOf, stars } from '../glim-cards/catalogue.stand-in.ts';
import { countOf, sendCards, spareCopies, takeCopies } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, cardWith, currentAlbum, isTraded, printed, setsIn } from '../glim-cards/seasons.stand-in.ts';
import { AskForCardsServer } from './server.ts';

operators({ on: [segments.WALL_CARD_TRADE] });

const chance = new Random();

tradesGood('GlimCards', {
  isTraded: (itemId) => isTraded(cardWith(Number(itemId))),
  take(giver, { itemId }) {
    const { id, albumId } = cardWith(Number(itemId));
    const hasSpare = spareCopies(giver, albumId).some((one) => one.id === id);
    if (hasSpare) takeCopies(giver, albumId, [{ id, count: 1 }]);
    return hasSpare;
  },
  give: (asker, { itemId }) => sendCards(asker, [cardWith(Number(itemId))], 'CLAN_TRADE'),
  wishFor(player) {
    const albumId = currentAlbum();
    const card = chance.pick(spareCopies(player, albumId).filter(({ id }) => isTraded(cardWith(id))));
    return card && { itemId: String(card.id), itemGroupId: String(albumId) };
  },
});

export const askForCardsStandIn = standIn(AskForCardsServer, {
  notFullSets(player) {
    const albumId = currentAlbum();
    const all = cardsIn(albumId);
    const sets = setsIn(albumId).map((name, place) => {
      const { name: SetName, tale, cards } = printed(name);
      const own = all.filter(({ setId }) => setId === all[place * stars.length]!.setId);
      const Cards = Object.entries(cards).map(([icon, name], i) => {
        const { id, type, rareness } = own[i]!;
        const config = {
          id,
          type,
          name,
          rareness,
          albumId,
          imageUrl: pictureOf(setsIn(albumId)[place]!, icon),
          tradingChannels: isTraded(own[i]!) ? ['CLAN_WALL'] : [],
          didYouKnow: tale,
          frameColor: '',
          howToGet: '',
        };
        return { config, count: countOf(player, id), isNew: false };
      });
      return { SetId: own[0]!.setId, SetName, Cards };
    });
    return {
      AlbumId: albumId,
      AlbumName: '',
      NotFullSets: sets.filter(({ Cards }) => Cards.some(({ count, config }) => count === 0 && config.tradingChannels.length > 0)),
    };
  },
});
