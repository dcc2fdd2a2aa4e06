import { hours } from '../../../runtime/durations.ts';
import { getRewardAmount, getSkuAmount, isSignificant, type Sku, SkuId } from '../../../store/rewards/api.ts';
import type { StampBoardType } from './api.ts';
import type {
  StampCard,
  StampCardsState,
  StampMiniGameItem,
  StampMiniGameItemType,
  StampMiniGamePlay,
  StampMiniGameRewardModel,
} from './server.ts';

type StampProgressState = 'FILL_TO_PLAY' | 'HALF_WAY_THERE' | 'LAST_STAMP' | 'PRESS_TO_PLAY';

export function progressStateOf(needed: number, collected: number): StampProgressState {
  if (needed <= collected) return 'PRESS_TO_PLAY';
  if (needed - 1 === collected) return 'LAST_STAMP';
  return needed / 2 === collected ? 'HALF_WAY_THERE' : 'FILL_TO_PLAY';
}

const mainSku = { COINS: SkuId.COINS, GEMS: SkuId.GEMS } as const satisfies Record<StampBoardType, string>;
const stampSku = { COINS: SkuId.STAMP_IT, GEMS: SkuId.GEMS_STAMP_IT } as const satisfies Record<StampBoardType, string>;

/** The card on which the items would be stamped, if they bring a stamp. */
export const boardOf = (items: readonly Pick<Sku, 'skuId'>[]): StampBoardType | undefined =>
  (['COINS', 'GEMS'] as const).find((board) => items.some(({ skuId }) => skuId === stampSku[board]));

/** The card that most of the packs stamp, if any does. */
export function boardOfMost(packs: readonly { readonly benefits: readonly Pick<Sku, 'skuId'>[] }[]): StampBoardType | undefined {
  const boards = packs.flatMap(({ benefits }) => boardOf(benefits) ?? []);
  const gems = boards.filter((board) => board === 'GEMS').length;
  return gems > boards.length / 2 ? 'GEMS' : boards.length > 0 ? 'COINS' : undefined;
}

export const rewardAmountOf = ({ rewards }: Pick<StampMiniGameItem, 'rewards'>, board: StampBoardType): number =>
  getSkuAmount(rewards, mainSku[board]);
export const winAmountOf = ({ rewards }: StampMiniGamePlay, board: StampBoardType): number => getRewardAmount(rewards, mainSku[board]);
export const notMainSkuRewards = (rewards: readonly Sku[], board: StampBoardType): Sku[] =>
  rewards.filter(({ skuId }) => skuId !== mainSku[board]);

export const winningIds = ({ winItemId, winItemIds }: Pick<StampMiniGamePlay, 'winItemId' | 'winItemIds'>): readonly number[] =>
  winItemIds.length > 0 ? winItemIds : [winItemId];

/** What a game that has been played already, perhaps on another device, had won. */
export function knownPlay({ currentGame, currentItems }: StampMiniGameRewardModel): StampMiniGamePlay | undefined {
  if (currentGame.winItemId === -1) return undefined;
  const ids = winningIds(currentGame);
  return {
    winItemId: currentGame.winItemId,
    winItemIds: [...ids],
    rewards: currentItems.find(({ itemId }) => itemId === currentGame.winItemId)?.rewards ?? [],
  };
}

type CoinsIconSize = 'BIG' | 'MEDIUM' | 'SMALL';
const sizes: readonly CoinsIconSize[] = ['BIG', 'MEDIUM', 'SMALL'];
const ofEachSize = 4;

/** By tile: the four that pay most get the largest heaps. Further ones than twelve keep theirs. */
export function coinsIconSizes(items: readonly StampMiniGameItem[], board: StampBoardType): ReadonlyMap<number, CoinsIconSize> {
  const regular = items.filter((item) => item.itemType === 'REGULAR' && isSignificant(rewardAmountOf(item, board)));
  const ranked = regular.toSorted((a, b) => rewardAmountOf(b, board) - rewardAmountOf(a, board));
  return new Map(ranked.slice(0, sizes.length * ofEachSize).map(({ itemId }, i) => [itemId, sizes[Math.floor(i / ofEachSize)]!]));
}

/** The header while the game is played; other kinds, diamonds too, have the red one. */
export const prizeHeader = (type: StampMiniGameItemType): 'Golden' | 'RedDiamond' | 'Extreme' =>
  type === 'GOLD' ? 'Golden' : type === 'EXTREME' ? 'Extreme' : 'RedDiamond';

export const finalHeaders = {
  GOLD: 'AllStampsCollectedGolden',
  DIAMOND: 'AllStampsCollectedDiamond',
  RED_DIAMOND: 'AllStampsCollectedRedDiamond',
  EXTREME: 'AllStampsCollectedExtreme',
} as const satisfies Partial<Record<StampMiniGameItemType, string>>;

/** Two stamps at once, of which the second begins the next card. */
export const beginsNextCard = ({
  previousStamps,
  grantedStamps,
  stampsAmount,
}: Pick<StampMiniGameRewardModel, 'previousStamps' | 'grantedStamps' | 'stampsAmount'>): boolean =>
  grantedStamps === 2 && previousStamps + grantedStamps > stampsAmount;

/** Milliseconds by which the end of one season may seem to move, since the server sends the time left. */
const sameEnd = hours(1);
/** Within a season no card loses stamps. Without its number nobody can tell a new card from an older message. */
function isOlder(card: StampCard, known: StampCard): boolean {
  if (card.cardNumber === undefined || known.cardNumber === undefined) return false;
  if (Math.abs(card.expiration - known.expiration) > sameEnd) return false;
  if (card.cardNumber !== known.cardNumber) return card.cardNumber < known.cardNumber;
  return card.currentStampsQuantity < known.currentStampsQuantity;
}

/** Fewer stamps, and no number: a new card, or a late message. Only the server knows. */
export const isInDoubt = (known: StampCardsState, told: StampCardsState): boolean =>
  told.cards.some((card) =>
    known.cards.some(
      (one) =>
        one.boardType === card.boardType &&
        (one.cardNumber === undefined || card.cardNumber === undefined) &&
        card.currentStampsQuantity < one.currentStampsQuantity,
    ),
  );

/** What tells of fewer stamps comes late, and changes nothing. */
export function mergeCards(older: StampCardsState, newer: StampCardsState): StampCardsState {
  const isBehind = newer.cards.some((card) => older.cards.some((known) => known.boardType === card.boardType && isOlder(card, known)));
  return isBehind ? older : newer;
}

export const playText = (play: StampMiniGamePlay | undefined): string =>
  play
    ? `StampMiniGamePlay(Win item ID: ${play.winItemId}, win item IDs: [${play.winItemIds.join(', ')}], rewards count: ${play.rewards.length})`
    : 'StampMiniGamePlay(EMPTY)';
export const modelText = ({ minigameId, boardType, currentGame }: StampMiniGameRewardModel): string =>
  `StampMiniGameRewardModel(Minigame ID: ${minigameId}, board: ${boardType}, win item ID: ${currentGame.winItemId})`;
