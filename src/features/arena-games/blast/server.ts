import { type Field, flag, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { arenaGame, boardCycle, jackpotTypes, optionalTokens, playComparing, TokenAmounts } from '../kit/api.ts';

/** In a cell of this state there was nothing but snow; any other that is open shows its first reward. */
export const BLASTED = 2;

const Cell = { index: int, state: int, rewards: list(Sku) };
export type Cell = Readonly<Of<typeof Cell>>;
/** Told in their order, the cells need no place of their own. Where only the first one has none, its 0 was left out. */
const hasNoPlaces = (raw: unknown): raw is (object | null)[] =>
  Array.isArray(raw) && !raw.some((cell: unknown) => typeof cell === 'object' && cell !== null && 'index' in cell);
const readCells = list(Cell);
/** Those without a number of their own are told in the order in which they stand. */
const cells: Field<Cell[]> = (raw, at) => readCells(hasNoPlaces(raw) ? raw.map((cell, index) => cell && { ...cell, index }) : raw, at);

/** Boards may list their closed cells, too. */
export const isOpen = ({ state, rewards }: Cell): boolean => state === BLASTED || rewards.length > 0;

export const boosters = ['PICK_A_BOOM', 'SUPER_BOOM'] as const;
export type Booster = (typeof boosters)[number];

const tokens = optionalTokens(...boosters);
const jackpots = list({ type: must(oneOf(...jackpotTypes)), amount: num, /** From 0 to 1. */ progress: num });

const ArenaState = {
  ...TokenAmounts,
  optionalTokens: tokens,
  jackpots,
  jackpotId: text,
  board: { layoutId: text, cells, boardCompletionRewards: list(Sku) },
  cycle: boardCycle,
};
export type ArenaState = Readonly<Of<typeof ArenaState>>;

const PlayResult = {
  ...TokenAmounts,
  // What a move doesn't tell of has stayed as it was.
  optionalTokens: maybe(tokens),
  jackpots: maybe(jackpots),
  boardId: text,
  /** Those that were opened, in their order. */
  cells,
  boardCompleted: flag,
  boardCompletionRewards: list(Sku),
  boardCycleCompletionRewards: list(Sku),
};
export type PlayResult = Readonly<Of<typeof PlayResult>>;

export const isJackpot = ({ skuId }: Sku): boolean => skuId === SkuId.PROGRESSIVE_JACKPOT;
/** A jackpot is paid in coins. */
export const paid = (sku: Sku): Sku => (isJackpot(sku) ? skuOf(SkuId.COINS, sku.skuData.amount ?? 0) : sku);

export const featureGameId = 'BLAST';
const game = arenaGame({
  id: featureGameId,
  name: 'Blast',
  board: ArenaState,
  result: PlayResult,
  rewards: ({ cells: opened, boardCompletionRewards, boardCycleCompletionRewards }) => [
    ...opened.flatMap(({ rewards }) => rewards.map(paid)),
    ...boardCompletionRewards,
    ...boardCycleCompletionRewards,
  ],
});
export const blastGame: typeof game = {
  ...game,
  /** An answer may hold the whole board: what was open before is not won again. */
  play: playComparing(game, (result, { board }) => {
    const before = new Set(board.cells.filter(isOpen).map(({ index }) => index));
    return { ...result, cells: result.cells.filter((cell) => isOpen(cell) && !before.has(cell.index)) };
  }),
};

/** The boosters choose their cells by themselves. */
export const blastAt = (how: 'TOKEN' | Booster, cell = -1): readonly unknown[] => [how, cell];
