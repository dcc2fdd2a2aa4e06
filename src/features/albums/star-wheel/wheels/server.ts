import { type Field, flag, int, list, maybe, must, num, type Of, oneOf, text, wholeNumber } from '../../../../runtime/record.ts';
import { get, server } from '../../../../runtime/server.ts';
import { Sku } from '../../../../store/rewards/api.ts';
import { type CardGame, gameRequests } from '../card-game.ts';

/** Stars lead to one of three wheels, super stars to the special one. */
const PriceType = oneOf('REGULAR', 'SPECIAL');
export type PriceType = Of<typeof PriceType>;

const inCollection = { collectionId: must(int) };

const Preview = {
  cards: maybe(
    list({
      id: must(int),
      /** So many copies may be spent. */
      amount: int,
      rarity: int,
      type: text,
      prices: list({ priceType: PriceType, price: num }),
    }),
  ),
  /** The server's own pick. */
  chooseForMeCards: maybe(list({ id: int, amount: int })),
  /** What is left of the last game. */
  previousBalance: maybe(list({ amountType: PriceType, amount: num })),
  showInitialTitle: flag,
  showIntroTooltip: flag,
};
export type Preview = Of<typeof Preview>;

/** What each wheel costs, and the best that it has. */
const OfferedWheel = { id: int, priceType: PriceType, price: num, maxWin: num };
export type OfferedWheel = Of<typeof OfferedWheel>;

/** An item, and the picture that the operators have drawn for it. */
const Reward: Field<Sku & { readonly assetKey: string }> = (raw, at) => ({
  ...Sku(raw, at),
  assetKey: text((raw as { assetKey?: unknown }).assetKey, at),
});
const Wedge = { index: int, multiplier: num, rewards: maybe(list(Reward)) };
export type WedgeRecord = Of<typeof Wedge>;

const Wheel = {
  id: int,
  /** The special one turns first, and multiplies what the other brings. */
  priceType: PriceType,
  skin: oneOf('GREEN', 'SILVER', 'GOLDEN'),
  wedges: list(Wedge),
  /** The `index` of the wedge on which it stops. */
  wonIndex: wholeNumber,
};
export type WheelRecord = Of<typeof Wheel>;

/** Ids of cards and how many copies of each, in the same order. */
const Bet = {
  ...inCollection,
  cards: list(must(int)),
  cardsAmount: list(must(int)),
  wheelIds: list(must(int)),
  chooseForMe: flag,
};
export type Bet = Of<typeof Bet>;

export const WosServer = server('stage_data:wheel_of_stars_service_path', {
  /** Nothing where the collection has no wheel. */
  getCooldown: get('cooldown', inCollection, maybe({ timeLeft: num })),
  preview: get('preview', inCollection, Preview),
  wheels: get('wheels', inCollection, { wheels: list(OfferedWheel) }),
  ...gameRequests('game', Bet, Wheel),
});

export interface WosGame {
  readonly gameId: string;
  readonly collectionId: number;
  readonly wheels: WheelRecord[];
}
export const wosGame: CardGame<Bet, WosGame> = { name: 'WHEEL_OF_STARS', server: WosServer };
