import { feature, hasFlag } from '../../../framework/feature.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { fitInParent } from '../../../framework/views/nodes.ts';
import { answer, whileAnswered } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { words } from '../../../runtime/words.ts';
import { ClanWall, type TradedItem, tradesOnWall } from '../../clans/wall/api.ts';
import { type Card, cardsOf, GlimCards, loadAlbum, sparesOf } from '../glim-cards/api.ts';
import { askForCard } from './ask.ts';

const idsOf = ({ itemId, itemGroupId }: TradedItem) => ({ id: Number(itemId), albumId: Number(itemGroupId) });

async function cardOf(host: Host, item: TradedItem): Promise<Card | undefined> {
  const { id, albumId } = idsOf(item);
  const album = await host.attempt(loadAlbum(host, albumId));
  return album && cardsOf(album).find((card) => card.id === id);
}

/** The wall is not on the screen, so the player is told that their wish stands there. */
async function askFromAlbum(host: Host, { albumId, cardId }: { readonly albumId: number; readonly cardId: number }): Promise<void> {
  const result = await host.ask(ClanWall.askFor, { feature: 'GlimCards', itemId: String(cardId), itemGroupId: String(albumId) });
  if (typeof result === 'string') return; // they have read why not
  await host.show(GenericPopup, {
    title: words(host, 'clan_trade_asked_title'),
    lines: [words(host, 'clan_trade_asked')],
    picture: 'ui/cards',
    buttons: [words(host, 'popups_btnName_Ok')],
  });
}

const asksFromAlbum = answer(GlimCards, {
  async getAsks(host) {
    // Who has nobody to ask may tap all the same, and is invited to a clan.
    const { itemIds, nextAskAt } = (await host.ask(ClanWall.asks, { feature: 'GlimCards' })) ?? { itemIds: [], nextAskAt: 0 };
    return { cardIds: itemIds.map(Number), nextAskAt };
  },
  askForCard: askFromAlbum,
});

export default feature({
  always: [
    (host) => whileAnswered(host, ClanWall.askFor, asksFromAlbum), // without a wall, cards have no button for it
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
    (host) => host.on(GlimCards.cardsChanged, () => host.publish(ClanWall.sparesChanged, { feature: 'GlimCards' })),
  ],
});
