import { type Field, flag, int, list, maybe, num, type Of, or, reader, text } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { type Board, type BoardGameFullInfo, type BoardReward, BoardRewards, BoardType } from './server.ts';

// --- boards and where the player stands ------------------------------------------------------------------------

/** One board as it is played. */
export interface BoardState {
  readonly stageNumber: number;
  readonly boardName: string;
  readonly rewards: readonly Sku[];
  readonly boardCompleteMultiplierPercent: number;
  readonly columnsQuantity: number;
  readonly rowsQuantity: number;
  readonly wedges: readonly { readonly id: number; readonly value: number }[];
  readonly assetId: string;
}
export interface BoardUserState {
  readonly position: number;
  readonly goal: number;
  readonly currentProgress: number;
  readonly currentMovesCount: number;
  readonly maxMovesCount: number;
}
export interface BoardGameInfo {
  readonly userState: BoardUserState;
  readonly boardState: BoardState;
  readonly expiresAt: number;
  readonly challengeId: string;
  readonly status: string;
}

/** Rows that are only drawn, below the first: the player stands as many cells further. */
export const addRows = (info: BoardGameInfo, rows: number): BoardGameInfo => ({
  ...info,
  userState: { ...info.userState, position: info.userState.position + rows * info.boardState.columnsQuantity },
  boardState: { ...info.boardState, rowsQuantity: info.boardState.rowsQuantity + rows },
});

/** The player can earn no more dice; asked of their state, or of a message that brings some. */
export const isReachedMaximumMoves = (
  now: Pick<BoardUserState, 'maxMovesCount'> & ({ readonly movesCount: number } | { readonly currentMovesCount: number }),
): boolean => ('movesCount' in now ? now.movesCount : now.currentMovesCount) >= now.maxMovesCount;

/** The one that is played, else the last. */
export function getActiveBoardIndex(boards: readonly Pick<Board, 'state'>[]): number {
  const active = boards.findIndex(({ state }) => state === 'ACTIVE');
  return active < 0 ? boards.length - 1 : active;
}
export const getActiveBoard = ({ boards }: Pick<BoardGameFullInfo, 'boards'>): Board | undefined => boards[getActiveBoardIndex(boards)];
/** `withBoardState(board, 'TO_UNLOCK')` */
export const withBoardState = (board: Board, state: Board['state']): Board => ({ ...board, state });
export const completeAllBoards = (info: BoardGameFullInfo): BoardGameFullInfo => ({
  ...info,
  boards: info.boards.map((board) => withBoardState(board, 'COMPLETED')),
});

// --- rewards -----------------------------------------------------------------------------------------------------

/** What the board pays, without the prize for the whole challenge. */
export const filterOnlyBoardPrize = (rewards: readonly BoardReward[]): BoardReward[] =>
  rewards.filter(({ source }) => source !== 'CHALLENGE');
export const filterOnlyMapPrize = (rewards: readonly BoardReward[]): BoardReward[] =>
  rewards.filter(({ source }) => source === 'CHALLENGE');
export const hasChallengeFinishReward = (rewards: readonly BoardReward[]): boolean => filterOnlyMapPrize(rewards).length > 0;
export const hasBoardFinishReward = (rewards: readonly BoardReward[], skuId: string): boolean =>
  rewards.some(({ sku }) => sku.skuId === skuId);
export const hasMultipliedReward = (rewards: readonly BoardReward[]): boolean => hasBoardFinishReward(rewards, SkuId.BOARD_GAME_MULTIPLIER);
export const hasGlimCardsReward = (rewards: readonly BoardReward[]): boolean => hasBoardFinishReward(rewards, SkuId.GLIM_CARDS);

// --- what servers write ------------------------------------------------------------------------------------------

export type ShieldStatus = 'NO_SHIELD' | 'USED' | 'WASTED' | 'UNKNOWN';
/** How a move has used the shield. */
export const shieldStatus: Field<ShieldStatus> = (raw, at) => {
  const name = text(raw, at);
  return name === '' ? 'NO_SHIELD' : name === 'USED' || name === 'WASTED' ? name : 'UNKNOWN';
};

/** What a move has brought, for servers that count moves. */
export const BoardMoveResult = {
  startPosition: or(int, -1),
  wedgeId: int,
  movesResult: int,
  /** Where ladders and snakes have led. */
  jumpCells: list(int),
  rewards: BoardRewards,
  movesLeft: int,
  timeStamp: num,
  shield: shieldStatus,
  offerShield: flag,
};
export type BoardMoveResult = Readonly<Of<typeof BoardMoveResult>>;
/** Spins or gifts have brought moves. */
export const BoardMovesUpdate = {
  boardType: or(BoardType, 'SNAKES_AND_LADDERS'),
  value: or(int, -1),
  movesCount: or(int, -1),
  movesDelta: or(int, -1),
  maxMovesCount: or(int, -1),
  sourceType: or(text, 'UNKNOWN'),
  eventId: text,
  timestamp: num,
};
export type BoardMovesUpdate = Readonly<Of<typeof BoardMovesUpdate>>;

/** By the cells of rows that are only drawn: see `addRows`. */
export const shiftStartPosition = (result: BoardMoveResult, cells: number): BoardMoveResult => ({
  ...result,
  startPosition: result.startPosition + cells,
});

/** The way to the next dice, and those that the player has; nothing where goal or state is missing. */
export interface BoardUserProgress {
  readonly amount: number;
  readonly total: number;
  readonly tokens: number;
  readonly maxTokens: number;
}
const readProgress = reader({ goal: maybe({ amount: num }), state: maybe({ total: num }), tokens: int, maxTokens: int });
export const boardUserProgress: Field<BoardUserProgress | undefined> = (raw, at) => {
  const { goal, state, tokens, maxTokens } = readProgress(raw, at);
  return goal && state && { amount: goal.amount, total: state.total, tokens, maxTokens };
};

export interface BoardTokens {
  readonly tokens: number;
  readonly maxTokens: number;
}
const readTokens = reader({ tokens: maybe(int), maxTokens: int });
/** Nothing where the player can't have any. */
export const boardTokens: Field<BoardTokens | undefined> = (raw, at) => {
  const { tokens, maxTokens } = readTokens(raw, at);
  return tokens === undefined || maxTokens <= 0 ? undefined : { tokens: Math.max(0, tokens), maxTokens };
};
