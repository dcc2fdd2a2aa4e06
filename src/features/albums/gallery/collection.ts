/** All albums that a player has, had, or will get next, in the order in which they stand in the gallery. */

import { type AlbumInfo, isOpened, isUpcoming } from '../glim-cards/api.ts';

/** Where the server doesn't tell, the player has begun all of them. */
export const isStarted = ({ state }: Pick<AlbumInfo, 'state'>): boolean =>
  state.length === 0 || state.includes('STARTED') || state.includes('OPENED');

/** The one that is collected now, else the last that ever was, else the next. */
export function initialIndex(albums: readonly Pick<AlbumInfo, 'state'>[]): number {
  const opened = albums.findLastIndex(isOpened);
  const last = opened >= 0 ? opened : albums.findLastIndex(isStarted);
  return Math.max(0, last);
}

/** Nothing is known of the progress of an album without cards, and there is none in one that has yet to come. */
export const hasProgress = (album: Pick<AlbumInfo, 'state' | 'totalCards'>): boolean => !isUpcoming(album) && album.totalCards > 0;
export const isComplete = ({ totalCards, uniqueCardsCollected }: Pick<AlbumInfo, 'totalCards' | 'uniqueCardsCollected'>): boolean =>
  totalCards > 0 && uniqueCardsCollected === totalCards;
