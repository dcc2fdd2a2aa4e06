import { int, list, num, type Of, oneOf, or, reader } from '../../../runtime/record.ts';

const winTypes = ['COINS_MULTIPLIER', 'freeSpins', 'wildReels', 'zones'] as const;
export type WinType = (typeof winTypes)[number];

const MiniGameData = {
  currentWheelSectorId: int,
  /** Where the runner is; above 25 they have not set out yet. */
  currentActiveCard: int,
  /** The item at the foot of the ladder that they took, or -1. */
  activeSlidePosition: or(int, -1),
  items: list({ itemId: int, winType: oneOf(...winTypes), coinsWinAmount: num }),
  totalCoinsWin: num,
  /** What the team adds. */
  socialCoinsWin: num,
  wildReelsPositions: list(int),
  bonusFreeSpinsRewardData: { freeSpins: int, gameFields: int },
};
export type MiniGameData = Of<typeof MiniGameData>;
export const readMiniGame = reader(MiniGameData);

export const itemCount = 25;
export const lastItem = 25;
/** From the foot to the top, one row higher. */
export const ladders: Readonly<Record<number, number>> = { 2: 7, 11: 18 };
export const [reelSets, reels] = [4, 5];

/** By the number of game fields, the pins at which their reels stand. */
export const gameFieldsCountToPinCentersMap: Readonly<Record<number, readonly number[]>> = {
  1: [0],
  2: [1, 2],
  3: [3, 4, 5],
  4: [6, 7, 8, 9],
};

/** What stands on the wheel. Its flags begin the free spins. */
export const wedges = ['red-apple', 'lemon', 'grapes', 'flag', 'kiwi-fruit', 'tangerine', 'blueberries', 'flag'] as const;
const fruits = [...wedges.keys()].filter((wedge) => wedges[wedge] !== 'flag');
export const startGameWheelWedges: readonly number[] = [...wedges.keys()].filter((wedge) => wedges[wedge] === 'flag');
/** The wedge that shows the fruit of an item. */
export const itemsToWedgeIdMap: readonly number[] = Array.from({ length: itemCount }, (_, item) => fruits[item % fruits.length]!);
