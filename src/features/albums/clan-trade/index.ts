import { feature, hasFlag } from '../../../framework/feature.ts';
import { fitInParent } from '../../../framework/views/nodes.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { ClanWall, type TradedItem, tradesOnWall } from '../../clans/wall/api.ts';
import { type Card, cardsOf, GlimCards, loadAlbum, sparesOf } from '../glim-cards/api.ts';
import { askForCard } from './ask.ts';

const idsOf = ({ itemId, itemGroupId }: TradedItem) => ({ id: Number(itemId), albumId: Number(itemGroupId) });

async function cardOf(host: Host, item: TradedItem): Promise<Card | undefined> {
  const { id, albumId } = idsOf(item);
  const album = await host.attempt(loadAlbum(host, albumId));
  return album && cardsOf(album).find((card) => card.id === id);
}

export default feature({
  always: [
    answer(GlimCards, {
      // Who has nobody to ask may tap all the same, and is invited to a clan.
      getTimeToNextAsk: async (host) => (await host.ask(ClanWall.asksFrom, { feature: 'GlimCards' })) ?? 0,
      askForCard: async (host, { albumId, cardId }) =>
        void (await host.ask(ClanWall.askFor, { feature: 'GlimCards', itemId: String(cardId), itemGroupId: String(albumId) })),
    }),
    tradesOnWall({
      feature: 'GlimCards',
      name: 'glimcards',
      assetsTag: 'COLLECTIBLES_POPUPS',
      isEnable: (host) => hasFlag(host, 'wallTrade') && hasFlag(host, segments.WALL_CARD_TRADE),
      async drawIcon(host, into, item) {
        const root = await host.ask(GlimCards.drawCard, { into, card: idsOf(item), asOwned: true });
        if (!root) return;
        fitInParent(host.own(root));
        root.find('nameTxt')?.dispose(); // the message says it
      },
      getItemName: async (host, item) => (await cardOf(host, item))?.name ?? '',
      async getSpares(host, item) {
        const card = await cardOf(host, item);
        return card ? sparesOf(card) : 0;
      },
      openAskScreen: askForCard,
    }),
  ],
});
