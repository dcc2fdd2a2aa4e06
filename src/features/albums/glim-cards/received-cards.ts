/** Receipts of the server, as cards that one can look at. */

import { Category, logger } from '../../../runtime/log.ts';
import { type Album, type Card, cardIdMap, cardsOf, isFirstGeneration } from './album.ts';
import type { Receipt } from './server.ts';

const log = logger('ReceivedCards', Category.API);

/**
 * One card for each receipt, in their order; new is the first copy that the player has ever got. Albums of the first
 * generation tell only the ids: there a single unknown one makes all of them worthless.
 */
export function receivedCards(albums: readonly Album[], receipts: readonly Receipt[]): Card[] {
  if (receipts.length === 0) log.error('There is no card in messaging event');
  const { regular, shiny } = cardIdMap(albums.flatMap(cardsOf));
  // Some servers count up from copy to copy, others tell the final number with each. Where none is told, the album knows it.
  const heldBefore = (cardId: number, { count }: { readonly count: number }) => {
    const copies = receipts.filter((one) => one.cardId === cardId);
    const told = copies.flatMap(({ totalCount }) => totalCount ?? []);
    return (told.length > 0 ? Math.max(...told) : count) - copies.length;
  };
  const seen = new Set<number>();
  const cards: Card[] = [];
  for (const { cardId } of receipts) {
    const card = regular.get(cardId) ?? shiny.get(cardId);
    if (!card) {
      log.info('Card has an invalid id');
      if (albums.some(({ id }) => isFirstGeneration(id))) return [];
      continue;
    }
    const onFoil = regular.has(cardId) ? undefined : card.shinyVersionInfo;
    const isFirst = isFirstGeneration(card.albumId)
      ? card.isNew && card.count <= 1
      : heldBefore(cardId, onFoil ?? card) <= 0 || onFoil?.count === 1;
    cards.push({ ...card, isAvailable: true, count: 1, isNew: isFirst && !seen.has(cardId), shinyVersionInfo: onFoil });
    seen.add(cardId);
  }
  return cards;
}

export interface Completion {
  readonly albumId: number;
  readonly iteration: number;
  /** Without one, it is the album. */
  readonly setId?: number;
  /** Of the album. */
  readonly milestoneId?: string;
}
/** The server has finished a milestone without saying which. */
export const unknownMilestone = '-1';

/**
 * A card that is told by its id alone says nothing of what it has finished: it is what was full with these cards, and not
 * without them. `later` are cards that the albums hold already, but of which the player hears next.
 */
function completionsIn(albums: readonly Album[], cardIds: readonly number[], later: readonly number[]): Completion[] {
  const copiesIn = (ids: readonly number[], id: number) => ids.filter((one) => one === id).length;
  const isJustFull = (cards: readonly Card[]) => {
    const counts = cards.map(({ id, count }) => ({ id, count: count - copiesIn(later, id) }));
    return counts.every(({ count }) => count > 0) && counts.some(({ id, count }) => count <= copiesIn(cardIds, id));
  };
  const sets = albums.flatMap(({ sets, id: albumId, iteration }) =>
    sets.filter(({ cards }) => isJustFull(cards)).map(({ id: setId }) => ({ albumId, iteration, setId })),
  );
  return [...sets, ...albums.filter((album) => isJustFull(cardsOf(album))).map(({ id: albumId, iteration }) => ({ albumId, iteration }))];
}

/** What these cards have finished, each once: first the sets, then the albums. */
export function completionsOf(receipts: readonly Receipt[]): Completion[] {
  const found = new Map<string, Completion>();
  for (const { completedSetMilestoneId, albumId, albumIteration: iteration, setId } of receipts)
    if (completedSetMilestoneId !== undefined) found.set(`set ${setId} ${iteration}`, { albumId, iteration, setId });
  for (const { completedAlbumMilestoneId, albumId, albumIteration: iteration } of receipts)
    if (completedAlbumMilestoneId !== undefined) {
      const milestoneId = completedAlbumMilestoneId || unknownMilestone;
      found.set(`album ${albumId} ${iteration} ${milestoneId}`, { albumId, iteration, milestoneId });
    }
  return [...found.values()];
}

/** What received cards have finished, as far as they tell it, and else by the albums. */
export function completionsBy(receipts: readonly Receipt[], albums: readonly Album[], later: readonly number[]): Completion[] {
  const told = completionsOf(receipts);
  const isTold = ({ albumId, iteration, setId }: Completion) =>
    told.some((one) => one.albumId === albumId && one.iteration === iteration && one.setId === setId);
  // Those without an album are of the first generation, too, or of a server that tells no more than it did then.
  const silent = receipts.filter(({ albumId }) => isFirstGeneration(albumId)).map(({ cardId }) => cardId);
  return [...told, ...completionsIn(albums, silent, later).filter((one) => !isTold(one))];
}
