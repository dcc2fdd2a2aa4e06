/** What else there is to do with cards: each feature adds itself, and the gallery shows them side by side. */

import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';

export const albumWidgetTypes = [
  'WILD_CARDS',
  'CARD_PACKS',
  'ACE_MACHINE',
  'WHEEL_OF_STARS',
  'STICKERS',
  'SHINY_CHALLENGE',
  'ALBUM_FACTORY',
] as const;
type AlbumWidgetType = (typeof albumWidgetTypes)[number];

export interface AlbumWidget {
  /** By which the operators put them in order. */
  readonly type: AlbumWidgetType;
  /** A key. */
  readonly title: string;
  readonly picture: string;
  /** How many things wait there; nothing for a feature that has no place in the gallery now. */
  readonly waiting: (host: Host) => number | undefined | PromiseLike<number | undefined>;
  readonly open: (host: Host) => unknown;
}
export type OwnedWidget = AlbumWidget & { readonly owner: Host };

export const albumWidgets = perSession(() => new OwnedList<OwnedWidget>());
/** While the feature runs: `always: [albumWidget({ type: 'STICKERS', … })]`. */
export const albumWidget =
  (widget: AlbumWidget): Flow =>
  (owner) =>
    owner.get(albumWidgets).add(owner, { ...widget, owner });
