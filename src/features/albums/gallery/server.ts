import { int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

const HistoryEntry = {
  cardId: must(int),
  albumId: must(int),
  /** Why it has come, as in `collectibles_trigger_texts`. */
  triggerType: text,
  /** Not every server tells when. */
  receivedAt: maybe(num),
};
export type HistoryEntry = Of<typeof HistoryEntry>;

export const CardHistoryServer = server('stage_data:collectibles_storage_service_path', {
  /** The newest first. */
  cards: get('history/cards', {}, { cards: list(HistoryEntry) }),
  /** How many have come since the player looked at the history. */
  newCards: get('history/new', {}, { newCardsCounter: maybe(int) }),
  seen: post('history/seen', {}, {}, { isRepeatable: true }),
});
