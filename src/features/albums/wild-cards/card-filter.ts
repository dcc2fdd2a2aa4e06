/** Which cards the player sees while they choose: all that the wild card may become, or only what they lack. */

import type { Card } from '../glim-cards/api.ts';

/** `onlyRegular`: the album has no cards on foil, so there is nothing to switch to. */
export type CardFilter =
  | { readonly mode: 'regular' | 'onlyRegular'; readonly isShowMissingCheckboxActive: boolean }
  | { readonly mode: 'fusion'; readonly isHideFullyFusedCheckboxActive: boolean };

export interface OfferedCards {
  /** In the order of the album. Each stands there once, also if it comes plain and on foil. */
  readonly availableCards: readonly Card[];
  /** By the ids that the wild card may become. */
  readonly offeredIds: ReadonlySet<number>;
}

const foilOf = ({ shinyVersionInfo }: Card) => shinyVersionInfo;
export const hasFusion = ({ availableCards, offeredIds }: OfferedCards): boolean =>
  availableCards.some((card) => offeredIds.has(foilOf(card)?.id ?? -1));

/** Which filter a control stands for: a tap on a tab or on its box. */
export function filterFor(
  tab: 'regular' | 'fusion',
  { showsMissing, hidesFused, isVisibleFusionTab }: { showsMissing: boolean; hidesFused: boolean; isVisibleFusionTab: boolean },
): CardFilter {
  if (tab === 'fusion') return { mode: 'fusion', isHideFullyFusedCheckboxActive: hidesFused };
  return { mode: isVisibleFusionTab ? 'regular' : 'onlyRegular', isShowMissingCheckboxActive: showsMissing };
}

/** What the wild card becomes if the player takes this one. */
export const appliedId = (card: Card, { mode }: CardFilter): number => (mode === 'fusion' ? foilOf(card)!.id : card.id);

/** What it would be in the album: in colours, plain or on foil, and marked as new where the player lacks it. */
export function offeredCard(card: Card, { mode }: CardFilter): Card {
  const foil = mode === 'fusion' ? foilOf(card) : undefined;
  const { count } = foil ?? card;
  return { ...card, count, isAvailable: true, isNew: count === 0, shinyVersionInfo: foil && { ...foil, count: Math.max(count, 1) } };
}

export function shownCards({ availableCards, offeredIds }: OfferedCards, filter: CardFilter): Card[] {
  if (filter.mode !== 'fusion') {
    const missing = (card: Card) => !filter.isShowMissingCheckboxActive || !card.isAvailable;
    return availableCards.filter((card) => offeredIds.has(card.id) && missing(card));
  }
  const unfused = (card: Card) => !filter.isHideFullyFusedCheckboxActive || foilOf(card)?.count === 0;
  return availableCards.filter((card) => offeredIds.has(foilOf(card)?.id ?? -1) && unfused(card));
}
