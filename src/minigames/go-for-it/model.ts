import type { Color } from '../../engine/nodes/values.ts';
import { type CardRecord, type Collection, type GameState, NULL_CARD_ID } from './server.ts';

export interface Go4ItAssets {
  readonly assetPrefix: string;
  readonly backgroundUrl?: string | undefined;
  readonly tableUrl?: string | undefined;
  readonly cardBackUrl?: string | undefined;
  /** Of the numbers on the decks. */
  readonly cardsDeckColor?: Color | undefined;
  readonly jokerDeckColor?: Color | undefined;
  readonly cardAssets: readonly { readonly cardId: number; readonly url: string }[];
}

export interface CardModel {
  readonly cardId: number;
  readonly frontUrl: string | undefined;
  readonly backUrl: string | undefined;
}

function buildCardModel({ cardAssets, cardBackUrl: backUrl }: Go4ItAssets, card: CardRecord | undefined): CardModel | undefined {
  if (!card || card.cardId === NULL_CARD_ID) return undefined;
  return { cardId: card.cardId, frontUrl: cardAssets.find(({ cardId }) => cardId === card.cardId)?.url, backUrl };
}
/** Face down, for flights. */
export const buildAnimationCardModel = ({ cardBackUrl: backUrl }: Go4ItAssets): CardModel => ({
  cardId: -11,
  frontUrl: undefined,
  backUrl,
});

const keyWith = (name: string) => (prefix: string) => `go4it_${prefix}_${name}`;
/** Names of a season's pictures and colours. */
export const assetKeys = {
  background: keyWith('background'),
  table: keyWith('table'),
  cardBack: keyWith('cardBack'),
  cardsDeckColor: keyWith('cardsDeckColor'),
  jokerDeckColor: keyWith('jokerDeckColor'),
};
export const createCardAssetsKeys = (prefix: string, cardIds: readonly number[]): Map<string, number> =>
  new Map(cardIds.map((cardId) => [keyWith(String(cardId))(prefix), cardId]));

/** All cards that lie on the table. */
export const cardIdsIn = ({ liveCard, completableSet }: GameState): number[] =>
  [liveCard, ...(completableSet?.cards ?? [])].flatMap((card) => (card && card.cardId !== NULL_CARD_ID ? card.cardId : []));

/** All that the table shows. */
export interface Go4ItModel {
  readonly bundleId: string | undefined;
  readonly completionId: string | undefined;
  /** By their positions; nothing where no card lies. */
  readonly setCards: readonly (CardModel | undefined)[];
  readonly deckSize: number;
  readonly jokerDeckSize: number;
  readonly isDeckEmpty: boolean;
  readonly liveCard: CardModel | undefined;
  readonly liveCardPrevious: CardModel | undefined;
  /** There is a card to play; one that isn't there any more counts, too. */
  readonly hasLiveCard: boolean;
  readonly isSetCompleted: boolean;
  readonly isGameOver: boolean;
}

/** What the table shows after the server has told a new state. */
export function updateState(assets: Go4ItAssets, state: GameState, before?: Pick<Go4ItModel, 'liveCard'>): Go4ItModel {
  const { deckSize, jokerDeckSize, liveCard, completableSet: set, gameOver } = state;
  return {
    bundleId: set?.bundleId,
    completionId: set?.completionId,
    setCards: (set?.cards ?? []).toSorted((a, b) => a.cardPosition - b.cardPosition).map((card) => buildCardModel(assets, card)),
    deckSize,
    jokerDeckSize,
    isDeckEmpty: deckSize === 0,
    liveCard: buildCardModel(assets, liveCard),
    liveCardPrevious: before?.liveCard,
    hasLiveCard: liveCard !== undefined,
    isSetCompleted: set?.completed ?? false,
    isGameOver: gameOver,
  };
}

/**
 * Whether the server has taken a complete set from the hand, which means that it has paid it. A set that the player has broken
 * by the card that they exchanged was not paid.
 */
export function isSetPaid(before: Go4ItModel, now: Go4ItModel, exchanged?: number): boolean {
  if (!before.isSetCompleted) return false;
  const isSameHand = before.setCards.every((card, i) => i === exchanged || card?.cardId === now.setCards[i]?.cardId);
  const isStillComplete = now.isSetCompleted && now.completionId === before.completionId;
  return !isSameHand || (exchanged === undefined && !isStillComplete);
}

/** No card is left, but jokers are. */
export const isJokersTurn = ({ isDeckEmpty, liveCard, jokerDeckSize }: Go4ItModel): boolean =>
  isDeckEmpty && !liveCard && jokerDeckSize > 0;
/** Nothing can be exchanged any more. */
export const isHandLast = ({ liveCard, jokerDeckSize, isDeckEmpty }: Go4ItModel): boolean =>
  isDeckEmpty && !liveCard && jokerDeckSize === 0;

export const countOf = ({ completion }: Collection, id: string): number => completion.find(({ setId }) => setId === id)?.count ?? 0;
