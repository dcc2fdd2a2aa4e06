import { anything, byKey, every, flag, int, lenient, list, maybe, must, nameIn, num, type Of, oneOf, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

const Hits = { id: int, hits: int };
export type Hits = Of<typeof Hits>;

export const Ball = {
  dropped: flag,
  /** "red", or any other for a green one. */
  type: text,
  bucketIndex: int,
  pins: maybe(list(Hits)),
  netHits: maybe(list(Hits)),
  usedGoldenPegCount: int,
  newGoldenPegHits: int,
};
export type BallRecord = Of<typeof Ball>;

/** Places count from the middle of a board that is 100 wide. */
const Pin = {
  id: int,
  /** "jackpot", or a number of `PachinkoPinType`. */
  type: text,
  x: num,
  y: num,
  rewards: list(Sku),
};
export type Pin = Of<typeof Pin>;

const GameRecord = {
  /** None while the board is on offer. */
  gameId: text,
  boardType: oneOf('REGULAR', 'HEAT'),
  gameMode: nameIn({ REGULAR: 0, DELUXE: 1 }),
  bucketsCount: int,
  buckets: list({ color: text, coins: num }),
  pins: list(Pin),
  balls: list(Ball),
  totalCoinsReward: num,
  /** The most that it can bring. */
  maxWin: num,
  additionalJackpotBalls: int,
  totalGoldenPegsCount: int,
  goldenPegMultiplier: num,
  netBoosterAvailable: flag,
  netBoosterPurchaseAvailable: flag,
  wonRewards: list(Sku),
  availableOffers: list(text),
};
export type GameRecord = Of<typeof GameRecord>;

const DropBallResult = {
  droppedBall: must(Ball),
  remainingBalls: int,
  /** Of the game so far. */
  totalRewards: list(Sku),
  bucketRewards: list(Sku),
  pinRewards: list(Sku),
  netBoosterPurchaseAvailable: flag,
  availableOffers: list(text),
};
export type DropBallRecord = Of<typeof DropBallResult>;

const PlayResult = {
  totalRewards: list(Sku),
  jackpotRewards: list(Sku),
  /** Their rewards can be won again. */
  pinsToReInit: list(int),
  balls: list(Ball),
  availableOffers: list(text),
  netBoosterPurchaseAvailable: flag,
  newUsedGoldenPegsCount: int,
};
export type PlayRecord = Of<typeof PlayResult>;

const ofGame = { gameId: must(text) };

export const PachinkoServer = server('stage_data:pachinko_service_path', {
  /** The player's game on that board, as it stands. */
  getStartConfig: get('pachinko/start', { boardId: text }, { game: maybe({ ...GameRecord, gameId: must(text) }) }),
  /** Boards that are on offer, in the order of the requests. */
  getPreviews: post(
    'pachinko/previews',
    { requests: list({ skuData: byKey(anything) }) },
    { gamePreviewBatch: every(lenient(GameRecord)) },
    { isRepeatable: true },
  ),
  /** `ball` is its place among the game's balls. One that has fallen already is told again. */
  dropBall: post('pachinko/games/{gameId}/drop', { ...ofGame, ball: int, socket: int }, DropBallResult, { isRepeatable: true }),
  /** All jackpot balls that have been won fall at once. */
  playJackpot: post('pachinko/games/{gameId}/jackpot', ofGame, PlayResult, { hasGuid: true }),
  /** Pays what the game has won, and ends it. */
  finish: post('pachinko/games/{gameId}/finish', ofGame, { rewards: list(Sku) }, { hasGuid: true }),
  /** The board waits in the inbox. */
  postpone: post('pachinko/postpone', { boardId: text }, {}, { hasGuid: true }),
});
