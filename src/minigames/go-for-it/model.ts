import { type CardRecord, type Collection, type GameState, NULL_CARD_ID } from './server.ts';

export interface Go4ItAssets {
  readonly backgroundUrl?: string | undefined;
  readonly tableUrl?: string | undefined;
  readonly cardBackUrl?: string | undefined;
  /** Of the numbers on the decks, as "#ffe08a". */
  readonly cardsDeckColor?: string | undefined;
  readonly jokerDeckColor?: string | undefined;
  readonly cardAssets: readonly { readonly cardId: number; readonly url: string }[];
}

export interface CardModel {
  readonly cardId: number;
  readonly frontUrl: string | undefined;
  readonly backUrl: string | undefined;
}

export function buildCardModel({ cardAssets, cardBackUrl: backUrl }: Go4ItAssets, card: CardRecord | undefined): CardModel | undefined {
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

/** No card is left, but jokers are. */
export const isJokersTurn = ({ isDeckEmpty, liveCard, jokerDeckSize }: Go4ItModel): boolean =>
  isDeckEmpty && !liveCard && jokerDeckSize > 0;
/** Nothing can be exchanged any more. */
export const isHandLast = ({ liveCard, jokerDeckSize, isDeckEmpty }: Go4ItModel): boolean =>
  isDeckEmpty && !liveCard && jokerDeckSize === 0;

export const countOf = ({ completion }: Collection, id: string): number => completion.find(({ setId }) => setId === id)?.count ?? 0;
