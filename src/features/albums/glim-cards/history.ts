/** The cards that have come lately: where each is from, when it came, and in which set it is. */

import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { fitInParent } from '../../../framework/views/nodes.ts';
import { rows } from '../../../framework/views/rows.ts';
import { dressScrollBar, scrollBarViews } from '../../../framework/views/scroll-bar.ts';
import { closes, holder, label, list, sceneView, scrollBar } from '../../../framework/views/view.ts';
import { dateText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { type Card, cardIdMap, cardsOf } from './album.ts';
import { drawCard } from './card-view.ts';
import { CardHistoryServer, type HistoryEntry } from './server.ts';
import { loadAlbums, triggerText } from './store.ts';

const log = logger('RecentCardsStateBuilder', Category.FEATURE);

/** How many cards the history has. Operators may write the number as a text, and an answer without one counts as none. */
export function recentCardsCount(answer: unknown): number {
  if (answer === undefined || answer === null) {
    log.warn('History config info dto is null.');
    return 0;
  }
  const text = String(answer).trim();
  if (/^-?\d+$/.test(text)) return Number(text);
  log.error(`BuildHistoryCounterModel. Type conversion error: '${text}' to long`);
  return 0;
}
export const countRecentCards = async (host: Host): Promise<number> => recentCardsCount(await host.ask(CardHistoryServer.count));

interface RecentCard extends HistoryEntry {
  /** Its place in the history: one card may have come twice. */
  readonly id: number;
  readonly card: Card;
  readonly setName: string;
}

/** Old and newer albums have a history that looks their own way. */
type Look = 'GlimCards/History' | 'GlimCardsVer2/AlbumMenu/History';
const itemIn = (look: Look) =>
  sceneView(`${look}/sceneHistoryItem.object`, {
    card: holder('cardPlace'),
    name: label('cardTxt'),
    set: label('setTxt'),
    source: label('sourceTxt'),
    date: label('dateTxt'),
  });

const HistoryPopup = popup(
  ({ look }: { look: Look; entries: readonly RecentCard[] }) => `${look}/sceneCardsHistory@.object`,
  { entries: list('entries'), empty: holder('emptyTxt'), bar: scrollBar('historyBar'), close: closes('closeBtn', 'CLOSE') },
  (view, { look, entries }, host) => {
    view.empty.visible = entries.length === 0;
    host.start((me) => dressScrollBar(me, view.bar, scrollBarViews(look)));
    const items = rows(host, view.entries, itemIn(look), async (item, { card, setName, triggerType, receivedDate }: RecentCard, me) => {
      item.name.text = card.name;
      item.set.text = setName;
      item.date.text = receivedDate === undefined ? '' : dateText(receivedDate, words(me, 'history_DateFormat'));
      const root = me.own(await drawCard(me, item.card, card, { hidesName: true }));
      fitInParent(root);
      item.source.text = await triggerText(me, triggerType);
    });
    items.show(entries);
  },
);

async function loadRecentCards(host: Host): Promise<RecentCard[]> {
  const { cards } = await host.ask(CardHistoryServer.cards);
  const albums = await loadAlbums(
    host,
    cards.map(({ albumId }) => albumId),
  );
  const known = cardIdMap(albums.flatMap(cardsOf));
  const setNames = new Map(albums.flatMap(({ sets }) => sets.map(({ id, name }) => [id, name] as const)));
  return cards.flatMap((entry, id): RecentCard | [] => {
    const plain = known.regular.get(entry.cardId);
    const held = plain ?? known.shiny.get(entry.cardId);
    if (!held) return [];
    // As it came, whatever has become of it: in the next round it is missing again, and a plain one may be on foil by now.
    const foil = plain ? undefined : held.shinyVersionInfo && { ...held.shinyVersionInfo, count: 1 };
    const card = { ...held, isAvailable: true, isNew: false, count: 1, shinyVersionInfo: foil };
    return { ...entry, receivedDate: entry.receivedDate ?? entry.receivedAt, id, card, setName: setNames.get(held.setId) ?? '' };
  });
}

/** Answers whether the player has seen them. */
export async function showHistory(host: Host, look: Look = 'GlimCards/History'): Promise<boolean> {
  const entries = await busy(host, loadRecentCards);
  if (!entries || (await host.show(HistoryPopup, { look, entries })) === undefined) return false;
  await host.ask(CardHistoryServer.seen);
  return true;
}
