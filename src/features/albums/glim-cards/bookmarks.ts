/** The list beside the open page: the album itself, and below it its sets. */

import { showBadge } from '../../../framework/views/kit-views.ts';
import { button, holder, label, picture, progress, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { outOf, shareOf } from './album-pages.ts';
import { type Album, type Card, cardsOf, collectedIn } from './album.ts';
import { imageUrl } from './images.ts';

export const SetItem = sceneView('GlimCardsVer2/Album/SetItem/sceneGCAlbumSetItem.object', {
  item: button('setBtn'),
  chosen: states('chosen', 'off', 'on'),
  logo: picture('logoHolder', 'fit'),
  name: label('nameTxt'),
  state: states('setProgress', 'collecting', 'done'),
  progress: progress('progressBar'),
  count: label('countTxt'),
  lock: holder('lock'),
  fresh: holder('newBadge'),
});

export const cover = 'cover';
/** A set by its id, or the album's cover. */
export type Place = number | typeof cover;

export interface Bookmark {
  readonly id: Place;
  readonly name: string;
  readonly picture: string;
  readonly held: number;
  readonly all: number;
  readonly isLocked: boolean;
  readonly newCards: number;
}

/** The player sees the new cards of the open page, so its bookmark doesn't count them. */
export function bookmarksOf(host: Host, album: Album, open: Place, isNew: (card: Card) => boolean): Bookmark[] {
  const whole = {
    id: cover,
    name: album.name,
    picture: imageUrl(host, album.backgroundAndCoverUrl, 'outside'),
    held: collectedIn(album),
    all: cardsOf(album).length,
    isLocked: false,
    newCards: 0,
  } as const;
  const sets = album.sets.map(({ id, name, imageUrl: template, cards, cardsAvailableCount: held, isLocked }) => {
    const newCards = id === open ? 0 : cards.filter(isNew).length;
    return { id, name, picture: imageUrl(host, template, 'small'), held, all: cards.length, isLocked, newCards };
  });
  return [whole, ...sets];
}

export function showBookmark(host: Host, item: ViewOf<typeof SetItem>, mark: Bookmark, isOpen: boolean): void {
  const { name, picture, held, all, isLocked, newCards } = mark;
  const isDone = all > 0 && held === all;
  item.chosen.state = isOpen ? 'on' : 'off';
  item.logo.picture = picture;
  item.name.text = name.toUpperCase();
  item.state.state = isDone ? 'done' : 'collecting';
  item.progress.value = shareOf(held, all);
  item.count.text = isDone ? words(host, 'album_done') : outOf(held, all);
  item.lock.visible = isLocked;
  showBadge(item.fresh, newCards);
}
