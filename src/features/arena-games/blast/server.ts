import { flag, int, list, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { arenaGame, jackpotTypes, newest, optionalTokens, TokenAmounts } from '../kit/api.ts';

/** In a cell of this state there was nothing but snow; any other that is open shows its first reward. */
export const BLASTED = 2;

const Cell = { index: must(int), state: int, rewards: list(Sku) };
export type Cell = Readonly<Of<typeof Cell>>;

export const boosters = ['PICK_A_BOOM', 'SUPER_BOOM'] as const;
export type Booster = (typeof boosters)[number];

/** What boards and moves have in common. */
const State = {
  ...TokenAmounts,
  optionalTokens: optionalTokens(...boosters),
  jackpots: list({ type: must(oneOf(...jackpotTypes)), amount: num, /** From 0 to 1. */ progress: num }),
};

const ArenaState = {
  ...State,
  jackpotId: text,
  board: { layoutId: text, /** Those that are open. */ cells: list(Cell), boardCompletionRewards: list(Sku) },
  cycle: { currentBoard: or(int, 1), totalBoards: or(int, 1), completionRewards: list(Sku) },
};
export type ArenaState = Readonly<Of<typeof ArenaState>>;

const PlayResult = {
  ...State,
  boardId: text,
  /** Those that were opened, in their order. */
  cells: list(Cell),
  boardCompleted: flag,
  boardCompletionRewards: list(Sku),
  boardCycleCompletionRewards: list(Sku),
};
export type PlayResult = Readonly<Of<typeof PlayResult>>;

export const isJackpot = ({ skuId }: Sku): boolean => skuId === SkuId.PROGRESSIVE_JACKPOT;
/** A jackpot is paid in coins. */
export const paid = (sku: Sku): Sku => (isJackpot(sku) ? skuOf(SkuId.COINS, sku.skuData.amount ?? 0) : sku);

export const featureGameId = 'BLAST';
export const blastGame = arenaGame({
  id: featureGameId,
  name: 'Blast',
  board: ArenaState,
  result: PlayResult,
  rewards: ({ cells, boardCompletionRewards, boardCycleCompletionRewards }) => [
    ...cells.flatMap(({ rewards }) => rewards.map(paid)),
    ...boardCompletionRewards,
    ...boardCycleCompletionRewards,
  ],
  after: (state, { cells, boardCompleted, optionalTokens: tokens, jackpots }) =>
    boardCompleted
      ? undefined
      : { ...state, optionalTokens: tokens, jackpots, board: { ...state.board, cells: newest(state.board.cells, cells) } },
});

/** The boosters choose their cells by themselves. */
export const blastAt = (how: 'TOKEN' | Booster, cell = -1): readonly unknown[] => [how, cell];
