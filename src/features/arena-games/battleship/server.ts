import { live } from '../../../runtime/live.ts';
import { flag, int, known, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { arenaGame, boardCycle, jackpotTypes, optionalTokens, timedRewards, TokenAmounts } from '../kit/api.ts';

const Cell = { index: int, state: known(oneOf('HIDDEN', 'MISS', 'HIT', 'CAPTURED')), rewards: list(Sku) };
export type Cell = Readonly<Of<typeof Cell>>;
const CapturedShip = { index: int, cells: list(int), rewards: list(Sku) };
export type CapturedShip = Readonly<Of<typeof CapturedShip>>;
const Jackpot = { type: must(oneOf(...jackpotTypes)), amount: num, /** From 0 to 1. */ progress: num };
export type Jackpot = Readonly<Of<typeof Jackpot>>;

const strikes = optionalTokens('AIR_STRIKE');

const TumblefoldGame = {
  ...TokenAmounts,
  optionalTokens: strikes,
  jackpots: list(Jackpot),
  jackpotId: text,
  cycle: boardCycle,
  board: {
    columns: or(int, 6),
    rows: or(int, 5),
    cells: list(Cell),
    ships: list(CapturedShip),
    /** Coins for all its ships. */
    reward: num,
    /** For whoever is done before the time is over. */
    extraReward: maybe(timedRewards),
  },
};
export type TumblefoldGame = Readonly<Of<typeof TumblefoldGame>>;

const PlayResult = {
  ...TokenAmounts,
  // What a move doesn't tell of has stayed as it was.
  optionalTokens: maybe(strikes),
  jackpots: maybe(list(Jackpot)),
  /** Those that were hit, in their order. */
  cells: list(Cell),
  /** Those that are captured now. */
  ships: list(CapturedShip),
  jackpotWins: list(Jackpot),
  /** Of the board, as it is now. */
  reward: num,
  boardCompleted: flag,
  boardCompletionRewards: list(Sku),
  boardCycleCompletionRewards: list(Sku),
};
export type PlayResult = Readonly<Of<typeof PlayResult>>;

export const jackpotRewards = ({ jackpotWins }: PlayResult): Sku[] => jackpotWins.map(({ amount }) => skuOf(SkuId.COINS, amount));
const rewardsOf = (result: PlayResult): Sku[] => [
  ...jackpotRewards(result),
  ...[...result.cells, ...result.ships].flatMap(({ rewards }) => rewards),
  ...result.boardCompletionRewards,
  ...result.boardCycleCompletionRewards,
];

export const featureGameId = 'TUMBLEFOLD';
export const tumblefold = arenaGame({
  id: featureGameId,
  name: 'Tumblefold',
  board: TumblefoldGame,
  result: PlayResult,
  rewards: rewardsOf,
});

/** A stone, or a squadron over a cell and its neighbours. */
export type Shot = 'TOKEN' | 'AIR_STRIKE';
export const shootAt = (cell: number, shot: Shot): readonly unknown[] => [shot, cell];

const Ship = { index: int, partStates: list(oneOf('MISS', 'HIT', 'CAPTURED')), isCaptured: flag };
export type Ship = Readonly<Of<typeof Ship>>;
const FleetInfo = { ships: list(Ship) };
export const FleetServer = server('stage_data:arena_games_service_path', { fleet: get('tumblefold/fleet', {}, FleetInfo) });
export const FleetUpdated = message('tumblefold.fleet', FleetInfo, 'REPLAY_LAST');

/** The boats of the board: how many parts each has, and which are found. */
export const fleetInfo = live(FleetServer.fleet, {
  follow: (fleet, session) => session.on(FleetUpdated, (now) => fleet.set(now)),
});
