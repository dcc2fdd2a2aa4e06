import { live } from '../../../runtime/live.ts';
import { flag, int, list, maybe, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { arenaGame, boardCycle, optionalTokens, timedRewards, TokenAmounts } from '../kit/api.ts';

const State = { ...TokenAmounts, optionalTokens: optionalTokens('Energy') };

const Board = {
  boardId: text,
  rows: or(int, 8),
  columns: or(int, 10),
  /** Row by row. */
  tiles: list(oneOf('empty', 'path', 'final')),
  pawnTileIndex: int,
  /** Coins for whoever reaches a final tile. */
  reward: num,
  /** Where something is hidden in the sand. */
  markedTiles: list(int),
  /** For whoever is there before the time is over. */
  extraReward: maybe(timedRewards),
};
export type MapCrazeBoardModel = Readonly<Of<typeof Board>>;

const GameModel = {
  ...State,
  jackpotId: text,
  board: Board,
  cycle: boardCycle,
};
export type MapCrazeGameModel = Readonly<Of<typeof GameModel>>;

const PlayResult = {
  ...State,
  boardId: text,
  /** Those that the pawn passes, in their order. */
  cells: list({ pawnTileIndex: int, rewards: list(Sku) }),
  /** What the reward reel has brought. */
  rewards: list(Sku),
  boardCompleted: flag,
  boardCompletionRewards: list(Sku),
  boardCompletionExtraRewards: list(Sku),
  boardCycleCompletionRewards: list(Sku),
};
export type MapCrazePlayResultModel = Readonly<Of<typeof PlayResult>>;

/** The map after the pawn's way: what it has passed is path, and dug up. */
export function boardAfter(board: MapCrazeBoardModel, cells: MapCrazePlayResultModel['cells']): MapCrazeBoardModel {
  const passed = new Set(cells.map(({ pawnTileIndex }) => pawnTileIndex));
  return {
    ...board,
    tiles: board.tiles.map((tile, i) => (passed.has(i) ? 'path' : tile)),
    pawnTileIndex: cells.at(-1)?.pawnTileIndex ?? board.pawnTileIndex,
    markedTiles: board.markedTiles.filter((tile) => !passed.has(tile)),
  };
}

export const featureGameId = 'MAP_CRAZE';
export const mapCraze = arenaGame({
  id: featureGameId,
  name: 'MapCraze',
  board: GameModel,
  result: PlayResult,
  rewards: ({ cells, rewards, boardCompletionRewards, boardCompletionExtraRewards, boardCycleCompletionRewards }) => [
    ...rewards,
    ...cells.flatMap((cell) => cell.rewards),
    ...boardCompletionRewards,
    ...boardCompletionExtraRewards,
    ...boardCycleCompletionRewards,
  ],
});

/** A carrot for the camel, or water, with which it goes further. */
export type Spin = 'TOKEN' | 'Energy';

export const MapCrazeServer = server('stage_data:arena_games_service_path', {
  getBoardMetaInfo: get('map-craze/board-meta', {}, { /** What may be hidden in the sand. */ possibleRewards: list(Sku) }),
});
export const boardMetaInfo = live(MapCrazeServer.getBoardMetaInfo, { growsWithPlayer: true });
