import { flag, int, list, maybe, must, num, type Of, oneOf, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

const LevelsInfo = {
  /** Floors that are not like the others, counted from 0. */
  specialLevels: list({ level: int, type: text }),
  freemiumLevelMaxId: int,
  premiumLevelMaxId: int,
};
export type LevelsInfo = Of<typeof LevelsInfo>;

/** What operators have set for a building. */
const ClientInfo = { assetKey: text, maxCoinsReward: num, showMaxCoinsReward: flag };
export type ClientInfo = Of<typeof ClientInfo>;

/** A door. */
const Item = {
  itemId: int,
  info: {
    /** It can be picked. */
    active: flag,
    /** What is behind it; -1 as long as nobody knows. */
    feature: maybe(int),
    groupId: int,
    characteristic: text,
  },
};
export type ServerItem = Of<typeof Item>;

/** What can be won on a floor, and behind what it is. */
const Combination = { combinationId: int, features: list({ id: int, matched: flag }), rewards: list(Sku) };
export type ServerCombination = Of<typeof Combination>;

const StateInfo = {
  level: int,
  levelMax: int,
  picksLeft: int,
  lastLevelReached: flag,
  waitExtraPickAfterBomb: flag,
  extraPicksLeft: int,
  extraPickEnabled: flag,
  extraPickAllowed: flag,
  extraPickExpected: flag,
  lastPickItemId: maybe(int),
  hasWinAllFeature: flag,
  extraPickForGemsAllowed: flag,
  extraPickForAdsAllowed: flag,
};

export const GameState = {
  /** The floor, counted from 0. */
  level: int,
  info: StateInfo,
  gameStep: text,
  /** The extra pick is paid, or on the house, and waits to be confirmed. */
  isExtraPickPaid: flag,
  items: list(Item),
  combinations: list(Combination),
  /** Collected so far, and paid in the end. */
  rewards: list(Sku),
};
export type GameState = Of<typeof GameState>;

const Floor = { items: list(Item), combinations: list(Combination) };
export type OpenedFloor = Of<typeof Floor>;
const Moved = {
  state: maybe(GameState),
  /** The floor that the player has left with this, with all that its doors hid. */
  left: maybe(Floor),
};
export type MoveAnswer = Of<typeof Moved>;

const once = { hasGuid: true };

export const ElevatorServer = server('stage_data:bonus_game_service_path', {
  /** Rides that are open. */
  games: get('elevators', { type: must(text) }, { games: list({ gameId: must(text), levelsInfo: LevelsInfo, clientInfo: ClientInfo }) }),
  /** What a new ride would be. */
  preview: get('elevator-previews/{type}', { type: must(text) }, { preview: maybe({ levelsInfo: LevelsInfo, clientInfo: ClientInfo }) }),
  state: get('elevators/{gameId}', { gameId: must(text) }, GameState),
  play: post('elevators/{gameId}/play', { gameId: must(text), itemId: must(int) }, Moved, once),
  /** The player has decided about one more pick. Without one the ride goes on, or ends at the bomb. */
  confirmExtraPick: post(
    'elevators/{gameId}/extra-pick',
    { gameId: must(text), paidBy: must(oneOf('NOTHING', 'GEMS', 'AD')) },
    { ...Moved, transactionId: text },
    once,
  ),
  /** Ends the ride, and pays all that it has brought. */
  collect: post('elevators/{gameId}/collect', { gameId: must(text) }, { rewards: list(Sku) }, once),
});

/** Whether an act of the time challenge is on stage. */
export const DashesInfoServer = server(
  'stage_data:dashes_service_path',
  { info: get('info', {}, { status: text }, { isRepeatable: false, isForm: true }) },
  'SIMPLE',
);
