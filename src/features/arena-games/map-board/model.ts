import { range } from '../../../runtime/numbers.ts';
import { boosterAmount } from '../kit/api.ts';
import type { MapCrazeGameModel } from './server.ts';

export const energyBoosterTokenAmount = (game: Pick<MapCrazeGameModel, 'optionalTokens'>): number => boosterAmount(game, 'Energy');

/** In degrees from the right, which way the pawn goes from tile to tile. */
export function arrowsOf(columns: number, from: number, way: readonly number[]): number[] {
  return way.map((tile, i) => {
    const before = way[i - 1] ?? from;
    const [x, y] = [(tile % columns) - (before % columns), Math.floor(tile / columns) - Math.floor(before / columns)];
    return (Math.atan2(y, x) * 180) / Math.PI;
  });
}

/** A small map without prizes, on which the player learns to travel. */
export function createTutorialInitGameModel(jackpotId: string, reward: number, path: readonly number[]): MapCrazeGameModel {
  const [rows, columns] = [8, 10];
  const typeOf = (tile: number) => (tile % columns === columns - 1 ? 'final' : path.includes(tile) ? 'path' : 'empty');
  return {
    organicTokenAmount: 5,
    extraTokenAmount: 0,
    optionalTokens: [],
    jackpotId,
    board: {
      boardId: 'tutorial',
      rows,
      columns,
      tiles: range(rows * columns).map(typeOf),
      pawnTileIndex: path.at(-1) ?? 0,
      reward,
      markedTiles: [22, 24, 28, 45, 47, 62],
      extraReward: undefined,
    },
    cycle: { currentBoard: 0, totalBoards: 2, completionRewards: [] },
  };
}
/** Where it begins, and where each of its spins leads. */
export const tutorialPath = [30, 31, 32];
export const tutorialWays = [[33, 34, 24], [25, 26, 27, 28], [29]];
