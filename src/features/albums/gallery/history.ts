import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { fitInParent } from '../../../framework/views/nodes.ts';
import { rows } from '../../../framework/views/rows.ts';
import { dressScrollBar, scrollBarViews } from '../../../framework/views/scroll-bar.ts';
import { closes, holder, label, list, sceneView, scrollBar } from '../../../framework/views/view.ts';
import { clock, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { plural, words } from '../../../runtime/words.ts';
import { type Card, cardIdMap, cardsOf, loadAlbums } from '../glim-cards/api.ts';
import { drawCard, triggerText } from '../glim-cards/kit/api.ts';
import { CardHistoryServer, type HistoryEntry } from './server.ts';

interface Received extends HistoryEntry {
  /** Its place in the history: one card may have come twice. */
  readonly id: number;
  readonly card: Card;
}

const HistoryItem = sceneView('GlimCards/History/sceneHistoryItem.object', {
  card: holder('cardPlace'),
  name: label('cardTxt'),
  source: label('sourceTxt'),
  date: label('dateTxt'),
});

const minute = 60_000;
const agoText = (host: Host, ms: number): string =>
  ms < minute
    ? words(host, 'gallery_justNow')
    : words(host, 'gallery_ago', timeText(ms, { timeFormat: 'hh:mm', pluralDayResolver: (days) => plural(host, 'plural_day_{0}', days) }));

const HistoryPopup = popup(
  'GlimCards/History/sceneCardsHistory@.object',
  { entries: list('entries'), empty: holder('emptyTxt'), bar: scrollBar('historyBar'), close: closes('closeBtn', 'CLOSE') },
  (view, entries: readonly Received[], host) => {
    view.empty.visible = entries.length === 0;
    host.start((me) => dressScrollBar(me, view.bar, scrollBarViews('GlimCards/History')));
    const items = rows(host, view.entries, HistoryItem, async (item, { card, triggerType, receivedAt }: Received, me) => {
      item.name.text = card.name;
      item.date.text = receivedAt === undefined ? '' : agoText(me, clock.now() - receivedAt);
      const root = me.own(await drawCard(me, item.card, { ...card, isNew: false }, { hidesCount: true }));
      fitInParent(root);
      item.source.text = await triggerText(me, triggerType);
    });
    items.show(entries);
  },
);

/** Answers whether the player has seen them. */
export async function showHistory(host: Host): Promise<boolean> {
  const entries = await busy(host, async (me) => {
    const { cards } = await me.ask(CardHistoryServer.cards);
    const albums = await loadAlbums(me, cards.map(({ albumId }) => albumId)); // prettier-ignore
    const known = cardIdMap(albums.flatMap(cardsOf));
    return cards.flatMap((entry, id): Received | [] => {
      const card = known.regular.get(entry.cardId) ?? known.shiny.get(entry.cardId);
      return card ? { ...entry, id, card } : [];
    });
  });
  if (!entries || (await host.show(HistoryPopup, entries)) === undefined) return false;
  await host.ask(CardHistoryServer.seen);
  return true;
}
