import { anything, type Field, flag, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { type ArenaGame, arenaGame, optionalTokens, playComparing, TokenAmounts } from '../kit/api.ts';

/** Both bots are neighbours who capture towers, too. */
export const cellStates = ['FREE', 'CAPTURED', 'CAPTURED_BY_BOT_GREEN', 'CAPTURED_BY_BOT_PINK'] as const;
export type TowersCellState = (typeof cellStates)[number];
/** A place is never left out for its word: what no bot has captured is the player's, and all else is free. */
const cellState: Field<TowersCellState> = (raw, at) => {
  const given = text(raw, at);
  const own = given.startsWith('CAPTURED') ? 'CAPTURED' : 'FREE';
  return cellStates.find((state) => state === given) ?? own;
};
const Cell = { index: int, state: cellState, floors: int, rewards: list(Sku) };
export type TowersCell = Readonly<Of<typeof Cell>>;

const Milestone = {
  /** By the towers that are captured, or by those that are snatched from the neighbours. */
  type: must(oneOf('LEVEL', 'SNATCH')),
  currentPoints: num,
  /** Those before it are complete. */
  milestoneIndex: int,
  milestoneInfos: list({ milestoneIndex: int, targetPoints: num, rewards: list(Sku) }),
};
export type TowersMilestone = Readonly<Of<typeof Milestone>>;

const Common = { ...TokenAmounts, milestones: list(Milestone), optionalTokens: optionalTokens('SHIELD') };
const BoardState = { ...Common, board: { number: int, cells: list(Cell), boardCompletionRewards: list(Sku) } };
export type TowersBoard = Readonly<Of<typeof BoardState>>;
const Answer = {
  ...Common,
  /** The played one first, then what the neighbours have done. How they look now may be left out. */
  cells: list({ ...Cell, state: maybe(Cell.state), floors: maybe(Cell.floors) }),
  boardCompleted: flag,
  boardCompletionRewards: list(Sku),
};
type TowersAnswer = Readonly<Of<typeof Answer>>;
export interface TowersPlayResult extends Omit<TowersAnswer, 'cells'> {
  readonly cells: readonly TowersCell[];
  /** Of all milestones that the move has reached. */
  readonly milestoneRewards: readonly Sku[];
}

export const towerRewards = ({ cells }: Pick<TowersPlayResult, 'cells'>): readonly Sku[] => cells.flatMap(({ rewards }) => rewards);

/** The played tower is the player's, also without a word about it; the others are as they were. */
function cellsAfter(known: readonly TowersCell[], { cells }: TowersAnswer): TowersCell[] {
  return cells.map((cell, i) => {
    const before = known.find(({ index }) => index === cell.index);
    const told = cell.state ?? (i === 0 ? 'CAPTURED' : (before?.state ?? 'FREE'));
    const state = i === 0 && told === 'FREE' ? 'CAPTURED' : told;
    return { ...cell, state, floors: cell.floors ?? Math.max(before?.floors ?? 0, state === 'FREE' ? 0 : 1) };
  });
}
/** A move tells only how far the tracks have got; what they have brought stands in the board before it. */
const reachedBetween = (before: readonly TowersMilestone[], now: readonly TowersMilestone[]): Sku[] =>
  before.flatMap(({ type, milestoneIndex: from, milestoneInfos }) => {
    const to = now.find((one) => one.type === type)?.milestoneIndex ?? from;
    return milestoneInfos.filter(({ milestoneIndex: at }) => at >= from && at < to).flatMap(({ rewards }) => rewards);
  });

export const featureGameId = 'TOWERS';
const game = arenaGame({
  id: featureGameId,
  name: 'Towers',
  board: BoardState,
  result: Answer,
  rewards: () => [],
});
export const towers: ArenaGame<TowersBoard, TowersPlayResult> = {
  ...game,
  play: playComparing(game, (answer, { board, milestones }) => ({
    ...answer,
    cells: cellsAfter(board.cells, answer),
    milestoneRewards: reachedBetween(milestones, answer.milestones),
  })),
  rewardsOf: (result) => [...towerRewards(result), ...result.milestoneRewards, ...result.boardCompletionRewards],
};
/** In place of a cell: the neighbours have taken the last tower, and the board is to be settled. It costs no flag. */
export const completedByBot = -1;

/** What they have won for their place stands beside them as `skuId` and `data`, as in a reward item. */
const Player = { id: text, current: flag, capturedCount: int, skuId: text, data: anything, avatarUrl: text };
const Leaderboard = { players: list(Player) };
export type TowersPlayer = Readonly<Of<typeof Player>>;
export const rewardOf = ({ skuId, data }: TowersPlayer): Sku | undefined => (skuId ? Sku({ skuId, data }) : undefined);

export const TowersServer = server('stage_data:arena_games_service_path', {
  getLeaderboardInfo: get('towers/leaderboard', {}, Leaderboard),
  tutorialRewards: get('towers/tutorial-rewards', {}, { rewards: list(Sku) }),
  // Paid once; asked again, there is nothing left.
  finishTutorial: post('towers/tutorial-rewards', {}, { rewards: list(Sku) }, { isRepeatable: true }),
});

/** A neighbour has captured towers while the player looked on. */
export const TowersBoardUpdated = message('towers.board', { cells: list(Cell) }, 'UNHEARD');
export const TowersMetaUpdated = message('towers.leaderboard', Leaderboard, 'UNHEARD');
