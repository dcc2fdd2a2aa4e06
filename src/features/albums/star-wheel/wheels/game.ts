/** What the server offers for one game, as the screens read it. */

import { isSignificant } from '../../../../store/rewards/api.ts';
import type { OfferedWheel, Preview, PriceType, WedgeRecord } from './server.ts';

export interface Price {
  readonly type: PriceType;
  readonly amount: number;
}
export const amountOf = (prices: readonly Price[], type: PriceType): number => prices.find((price) => price.type === type)?.amount ?? 0;

export interface OfferedCard {
  readonly id: number;
  readonly amount: number;
  /** Of these, the server's own pick takes so many. */
  readonly chooseForMeAmount: number;
  readonly rarity: number;
  readonly type: string;
  /** Of one copy. */
  readonly price: readonly Price[];
}
export interface WosGameState {
  readonly cards: readonly OfferedCard[];
  readonly balance: readonly Price[];
  readonly showTitle: boolean;
  readonly showIntro: boolean;
  readonly wheels: readonly OfferedWheel[];
}

export function buildGameState(preview: Preview, wheels: readonly OfferedWheel[]): WosGameState {
  const { cards, chooseForMeCards, previousBalance, showInitialTitle, showIntroTooltip } = preview;
  if (!cards) throw new Error('PreviewDto is empty');
  return {
    cards: cards.map(({ prices, ...card }) => ({
      ...card,
      chooseForMeAmount: chooseForMeCards?.find(({ id }) => id === card.id)?.amount ?? 0,
      price: prices.map(({ priceType: type, price: amount }) => ({ type, amount })),
    })),
    balance: (previousBalance ?? []).map(({ amountType: type, amount }) => ({ type, amount })),
    showTitle: showInitialTitle,
    showIntro: showIntroTooltip,
    wheels,
  };
}

/** What stands before the cards: an invitation, nothing, or that there are no cards to spend. */
type TitleScreenState = 'ENOUGH' | 'EMPTY' | 'NOT_ENOUGH';
export const getTitleScreenState = ({ cards, showTitle }: WosGameState): TitleScreenState =>
  cards.length === 0 ? 'NOT_ENOUGH' : showTitle ? 'ENOUGH' : 'EMPTY';

/** `viewIndex` is its place on the screen, `backendIndex` what the server calls it. */
export interface Wedge {
  readonly viewIndex: number;
  readonly backendIndex: number;
  readonly multiplier: number;
  readonly rewards: WedgeRecord['rewards'];
}
export const buildWedges = (records: readonly WedgeRecord[]): Wedge[] =>
  records
    .toSorted((a, b) => a.index - b.index)
    .map(({ index, multiplier, rewards }, viewIndex) => ({ viewIndex, backendIndex: index, multiplier, rewards }));

/** Whether the player sees the same, as far as the server tells by a wedge's multiplier and the number of its rewards. */
export const isSameWedge = (a: Wedge | undefined, b: Wedge | undefined): boolean =>
  a !== undefined &&
  b !== undefined &&
  (a === b ||
    (!isSignificant(a.multiplier - b.multiplier) && a.rewards?.length === b.rewards?.length && a.backendIndex === b.backendIndex));
