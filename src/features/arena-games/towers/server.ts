import { anything, flag, int, list, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { arenaGame, newest, optionalTokens, TokenAmounts } from '../kit/api.ts';

/** Both bots are neighbours who capture towers, too. */
export const cellStates = ['FREE', 'CAPTURED', 'CAPTURED_BY_BOT_GREEN', 'CAPTURED_BY_BOT_PINK'] as const;
export type TowersCellState = (typeof cellStates)[number];
const Cell = { index: must(int), state: oneOf(...cellStates), floors: int, rewards: list(Sku) };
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
const Result = {
  ...Common,
  /** The played one first, then what the neighbours have done. */
  cells: list(Cell),
  boardCompleted: flag,
  boardCompletionRewards: list(Sku),
  milestoneRewards: list(Sku),
};
export type TowersPlayResult = Readonly<Of<typeof Result>>;

export const towerRewards = ({ cells }: Pick<TowersPlayResult, 'cells'>): readonly Sku[] => cells.flatMap(({ rewards }) => rewards);

export const featureGameId = 'TOWERS';
export const towers = arenaGame({
  id: featureGameId,
  name: 'Towers',
  board: BoardState,
  result: Result,
  rewards: (result) => [...towerRewards(result), ...result.milestoneRewards, ...result.boardCompletionRewards],
  after: (state, { cells, boardCompleted, milestones, optionalTokens: boosters }) =>
    boardCompleted
      ? undefined
      : { ...state, milestones, optionalTokens: boosters, board: { ...state.board, cells: newest(state.board.cells, cells) } },
});
/** In place of a cell: the neighbours have taken the last tower, and the board is to be settled. It costs no flag. */
export const completedByBot = -1;

/** What they have won for their place stands beside them as `skuId` and `data`, as in a reward item. */
const Player = { id: must(int), current: flag, capturedCount: int, skuId: text, data: anything, avatarUrl: text };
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
