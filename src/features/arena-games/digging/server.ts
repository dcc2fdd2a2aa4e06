import { live } from '../../../runtime/live.ts';
import { flag, int, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';
import { Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { arenaGame, boardCycle, jackpotTypes, optionalTokens, timedRewards, TokenAmounts } from '../kit/api.ts';

/** What lies in a cell, as the server numbers it. From 10 to 30 are the things that the dog collects. */
export const DiggingCellState = {
  CLOSED: 0,
  EMPTY: 1,
  COINS_ITEM: 31,
  BOMB_ITEM: 32,
  LUCKY_CHARM: 33,
  BONUS_START: 34,
  BONUS_COMPLETE: 35,
} as const;

const JackpotType = must(oneOf(...jackpotTypes));
const DiggingCell = { index: int, state: int, rewards: list(Sku), jackpots: list({ type: JackpotType, amount: num }) };
export type DiggingCell = Readonly<Of<typeof DiggingCell>>;

const boosters = optionalTokens('WHISTLE', 'DETECTOR');
const jackpots = list({ type: JackpotType, amount: num, progress: num });
/** What boards and moves have in common. */
const State = {
  ...TokenAmounts,
  /** Closed cells of which the detector has told that something lies there. */
  detected: list(int),
  /** The night garden, while the dog is there: its cells, of which each costs nothing. */
  bonus: maybe({ cells: list(DiggingCell) }),
};

const BoardState = {
  ...State,
  optionalTokens: boosters,
  jackpots,
  jackpotId: text,
  cycle: boardCycle,
  board: { columns: or(int, 5), rows: or(int, 4), cells: list(DiggingCell), reward: num, extraReward: maybe(timedRewards) },
};
export type BoardState = Readonly<Of<typeof BoardState>>;

const PlayResult = {
  ...State,
  // What a move doesn't tell of has stayed as it was.
  optionalTokens: maybe(boosters),
  jackpots: maybe(jackpots),
  /** Those that were opened, in their order; in the night garden its own. */
  cells: list(DiggingCell),
  boardCompleted: flag,
  boardCompletionRewards: list(Sku),
  boardCycleCompletionRewards: list(Sku),
};
export type PlayResult = Readonly<Of<typeof PlayResult>>;

/** All that a cell pays, jackpots with it. */
export const rewardsOfCell = ({ rewards, jackpots }: DiggingCell): Sku[] => [
  ...rewards,
  ...jackpots.map(({ amount }) => skuOf(SkuId.COINS, amount)),
];

export type Dig = 'TOKEN' | 'WHISTLE' | 'DETECTOR' | 'BONUS';
/** The boosters choose their cells by themselves. */
export const digAt = (kind: Dig, cell = -1): readonly unknown[] => [kind, cell];

export const featureGameId = 'DIGGING_DOG';
export const digging = arenaGame({
  id: featureGameId,
  name: 'DiggingDog',
  board: BoardState,
  result: PlayResult,
  rewards: ({ cells, boardCompletionRewards, boardCycleCompletionRewards }) => [
    ...cells.flatMap(rewardsOfCell),
    ...boardCompletionRewards,
    ...boardCycleCompletionRewards,
  ],
});

const MetaInfo = { items: list({ type: int, count: int, goal: int, possibleRewards: list(Sku) }) };
export const DiggingMetaServer = server('stage_data:arena_games_service_path', {
  getMetaInfo: get('digging-dog/meta', {}, MetaInfo),
  getBonusMetaInfo: get('digging-dog/bonus-meta', {}, { possibleAmount: num }),
});
/** How many of each thing are found, and what they bring together. */
export const metaInfo = live(DiggingMetaServer.getMetaInfo, { growsWithPlayer: true });
