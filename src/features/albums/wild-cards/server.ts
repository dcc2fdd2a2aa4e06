import { int, list, maybe, moment, must, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Receipt } from '../glim-cards/api.ts';

const WildCard = { id: must(text), type: text, expiration: must(moment) };
export type WildCard = Of<typeof WildCard>;

export const WildCardServer = server('stage_data:wild_cards_service_path', {
  /** Without a list, the player has never had one. */
  info: get('info', {}, { wildCards: maybe(list(WildCard)) }),
  /** What a wild card may become. Cards on foil have ids of their own. */
  choice: get('choice', { wildCardId: must(text) }, { albumId: must(int), cardIds: maybe(list(int)) }),
  /** The wild card is gone, and the player has the card. Asked again, it tells what the same wild card has become, whatever is named now. */
  apply: post('apply', { wildCardId: must(text), albumId: must(int), cardId: must(int) }, { cards: list(Receipt) }, { hasGuid: true }),
});
