import {
  anything,
  endsIn,
  type Field,
  flag,
  int,
  known,
  lenient,
  list,
  maybe,
  must,
  num,
  type Of,
  oneOf,
  reader,
  text,
} from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** By its name in the server's addresses. */
export const BoardType = oneOf('SNAKES_AND_LADDERS');
export type BoardType = Of<typeof BoardType>;
const BoardBooster = oneOf('MOVE_BOOST', 'PERSIST_SHIELD');
export type BoardBooster = Of<typeof BoardBooster>;

/** What a reward is for. */
const BoardRewardSource = oneOf('UNKNOWN', 'CELL', 'BOARD', 'CHALLENGE');
export interface BoardReward {
  readonly sku: Sku;
  readonly source: Of<typeof BoardRewardSource>;
}
const readReward = reader({ sku: maybe({ id: must(text), data: anything }), source: BoardRewardSource });
/** An entry without an item is none. */
export const BoardRewards: Field<BoardReward[]> = (raw, at = 'rewards') =>
  list(readReward)(raw, at).flatMap(({ sku, source }) =>
    sku ? { sku: reader(Sku)({ skuId: sku.id, skuData: sku.data }, at), source } : [],
  );

const BoardBoosters = {
  shieldCount: int,
  shieldOn: flag,
  shieldUsed: flag,
  moveBoostCount: int,
  moveBoostOn: flag,
  /** Of the last move; some servers tell the next one's as soon as it is armed. */
  moveMultiplier: num,
};

const BoardState = known(oneOf('LOCKED', 'TO_UNLOCK', 'ACTIVE', 'COMPLETED'));
const Board = {
  boardName: text,
  stageNumber: int,
  cellsQuantity: int,
  rewards: list(Sku),
  boardCompleteMultiplierPercent: num,
  state: BoardState,
  /** Of those in which it must be completed. */
  movesLeft: int,
};
export type Board = Readonly<Of<typeof Board>> & {
  /** Of its picture in a list of boards, once a feature has found it. */ readonly boardPreviewUrl?: string;
};

/** Cells count from 0, row by row, up from the lowest. */
const BoardStructure = {
  columns: int,
  rows: int,
  /** Ladders lead up and snakes down. */
  jumps: list({ from: int, to: int }),
  prizes: list({ cell: int, rewards: list(Sku) }),
  wedges: list({ id: must(int), value: int }),
};

const FullInfo = {
  challengeId: text,
  expiration: endsIn,
  boards: list(Board),
  userState: { position: int, regularTokens: int, expiringTokens: int, maxTokens: int },
  challengeCoinsRewards: lenient(num),
  assetId: text,
  boosters: BoardBoosters,
  boardStructure: BoardStructure,
  /** Of the wheel that lengthens a move. */
  moveBoostSegments: list({ multiplier: num, rewards: list(Sku) }),
};
export type BoardGameFullInfo = Readonly<Of<typeof FullInfo>>;

const PlayResult = {
  startPosition: int,
  wedge: { id: int, value: int },
  regularTokens: int,
  expiringTokens: int,
  rewards: BoardRewards,
  boosters: BoardBoosters,
};
export type BoardPlayResult = Readonly<Of<typeof PlayResult>>;

const ShortInfo = { timeLeft: endsIn, challengeId: text };
const UserProgress = {
  regularTokens: int,
  expiringTokens: int,
  totalTokens: int,
  maxTokens: int,
  goal: maybe({ amount: num, minSpinAmount: num }),
  state: maybe({ total: num }),
};

const board = { boardType: must(BoardType) };
/** A server may say no with a refusal, or with `false`. */
const IsActivated: Field<boolean> = (raw) => raw !== false;

/** Boards on which the player moves by dice that spins have brought. */
export const BoardGameServer = server('stage_data:board_game_service_path', {
  info: get('v2/{boardType}/info', board, maybe(ShortInfo)),
  state: get('v2/{boardType}/state', board, FullInfo),
  progress: get('v2/{boardType}/progress', board, maybe(UserProgress)),
  play: post('v2/{boardType}/play', board, PlayResult, { hasGuid: true }),
  activateBooster: post('v2/{boardType}/booster/{booster}/activate', { ...board, booster: must(BoardBooster) }, IsActivated, {
    hasGuid: true,
  }),
});

const TokensUpdate = {
  delta: int,
  tokens: int,
  regularTokens: int,
  expiringTokens: int,
  maxTokens: int,
  type: text,
  source: text,
  sourceId: text,
  timestamp: num,
};
export type BoardTokensUpdate = Readonly<Of<typeof TokensUpdate>>;
export const TokensReceived = message('TOKENS_RECEIVED', maybe(TokensUpdate), 'REPLAY_LAST');
