import { ifTold, endsIn, flag, int, list, maybe, must, num, type Of, oneOf, or, reader, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

export const boardTypes = ['COINS', 'GEMS'] as const;
export const stampTypes = ['REGULAR', 'GOLDEN', 'DIAMOND', 'RED_DIAMOND', 'EXTREME'] as const;
export type StampType = (typeof stampTypes)[number];
/** Kinds of tiles, and of a card's special prize. */
export const itemTypes = ['REGULAR', 'GOLD', 'DIAMOND', 'RED_DIAMOND', 'EXTREME'] as const;
export type StampMiniGameItemType = (typeof itemTypes)[number];

const Item = { itemId: int, itemType: oneOf(...itemTypes), rewards: list(Sku), isGoldenBlackDiamondItem: flag };
export type StampMiniGameItem = Of<typeof Item>;

const Prize = { type: oneOf(...itemTypes), amount: num };

const Card = {
  boardType: oneOf(...boardTypes),
  /** Counts up with each card that the player begins, where the server names it. */
  cardNumber: maybe(int),
  expiration: endsIn,
  stampsAmount: or(int, 6),
  currentStampsQuantity: int,
  stampsTypes: list(oneOf(...stampTypes)),
  specialPrize: Prize,
  items: list(Item),
};
export type StampCard = Readonly<Of<typeof Card>>;

/** -1 while nothing has been won. */
const winItemId = or(int, -1);

/** A full card that waits to be played. */
const MiniGame = {
  minigameId: must(text),
  boardType: oneOf(...boardTypes),
  currentGame: { winItemId, winItemIds: list(int) },
  hasActiveMultiHitBooster: flag,
  multiHitBoosterEnd: maybe(endsIn),
  /** The tiles before and after the stamps that have filled the card. */
  previousItems: list(Item),
  currentItems: list(Item),
  previousSpecialPrize: Prize,
  specialPrize: Prize,
  stampsAmount: or(int, 6),
  previousStamps: int,
  /** Just now: one, or two at once. */
  grantedStamps: or(int, 1),
  /** The newest last. */
  stampsTypes: list(oneOf(...stampTypes)),
};
export type StampMiniGameRewardModel = Readonly<Of<typeof MiniGame>>;

const State = { cards: list(Card), miniGames: list(MiniGame) };
export type StampCardsState = Readonly<Of<typeof State>>;

const Play = {
  winItemId,
  /** When several tiles win; otherwise `winItemId` alone. */
  winItemIds: list(int),
  rewards: list(Sku),
};
export type StampMiniGamePlay = Readonly<Of<typeof Play>>;
const readPlay = reader(Play);
/** An answer in which no tile wins is none. What has been won without a word of its tile lay under the first one, whose 0 was left out. */
const answer = {
  play(raw: unknown, at?: string): StampMiniGamePlay | undefined {
    const play = readPlay(raw, at);
    if (play.winItemId !== -1 || play.winItemIds.length > 0) return play;
    return play.rewards.length > 0 ? { ...play, winItemId: 0 } : undefined;
  },
};

const game = { minigameId: must(text) };
/** The server knows a game by its id, and pays it once. */
const once = { isRepeatable: true };

export const StampCardsServer = server('stage_data:stamp_cards_service_path', {
  state: get('stamp-cards', {}, State),
  playGame: post('stamp-cards/play-game', game, answer, once),
  stopGame: post('stamp-cards/stop-game', game, answer, once),
  collectFreeStamps: post('stamp-cards/free-stamps', {}, ifTold(State), once),
});
export const StampCardsUpdated = message('stamp-cards-update', State);
