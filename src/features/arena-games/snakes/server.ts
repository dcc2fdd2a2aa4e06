import { endsIn, flag, int, known, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { BoardMoveResult, BoardMovesUpdate, BoardType } from '../board-games/api.ts';

const UserState = { position: int, goal: num, currentProgress: num, currentMovesCount: int, maxMovesCount: int };
const BoardState = {
  stageNumber: int,
  boardName: text,
  rewards: list(Sku),
  boardCompleteMultiplierPercent: num,
  columnsQuantity: int,
  rowsQuantity: int,
  wedges: list({ id: must(int), value: int }),
  /** Of its carpet, into which snakes and ropes are woven. */
  assetId: text,
};
const Game = {
  userState: UserState,
  boardState: BoardState,
  timeLeft: endsIn,
  challengeId: text,
  status: text,
  /** A parasol is up until a snake comes, or the board ends. */
  shieldOn: flag,
};

const MapBoard = {
  boardName: text,
  stageNumber: int,
  cellsQuantity: int,
  rewards: list(Sku),
  boardCompleteMultiplierPercent: num,
  state: known(oneOf('LOCKED', 'TO_UNLOCK', 'ACTIVE', 'COMPLETED')),
  movesLeft: int,
  boardPreviewUrl: text,
};
export type MapBoard = Readonly<Of<typeof MapBoard>>;

const board = { boardType: must(BoardType) };
/** What the newer game on dice boards doesn't ask for. */
export const SnakesServer = server('stage_data:board_game_service_path', {
  game: get('v1/{boardType}/game', board, { game: maybe(Game) }),
  userState: get('v1/{boardType}/user-state', board, { userState: maybe(UserState) }),
  map: get('v1/{boardType}/map', board, { boards: list(MapBoard) }),
  roll: post('v1/{boardType}/roll', board, BoardMoveResult, { hasGuid: true }),
});

const BoardProgress = { currentAmount: num, goalAmount: num };
export type BoardProgressMessage = Readonly<Of<typeof BoardProgress>>;
/** A spin has brought the player nearer to the next die. */
export const ProgressReceived = message('BOARD_PROGRESS', BoardProgress, 'UNHEARD');
export const MovesReceived = message('BOARD_MOVES_RECEIVED', BoardMovesUpdate, 'UNHEARD');
