import { int, list, maybe, type Of, text } from '../../../runtime/record.ts';
import { message } from '../../../runtime/server.ts';

const ClansCards = {
  affectedCardIds: list(int),
  /** Unless it is told, they belong to the album that the player collects. */
  albumId: maybe(int),
  /** Ids of the members who have found them; not every server tells. */
  contributors: list(text),
};
export type ClansCards = Of<typeof ClansCards>;
/** Cards that all members of a clan get, since one of them has found them. */
export const ClansCardsReceived = message('collectibles.storage.clansCardsReceived', ClansCards);

/** With this line the clan reads a member's thanks on its wall. The text of that name stands in where the operators have none. */
export const thankYou = 'wall_cardThanks';
