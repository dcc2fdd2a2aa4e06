import {
  endsIn,
  type Field,
  flag,
  int,
  inText,
  lenient,
  list,
  maybe,
  must,
  num,
  type Of,
  oneOf,
  or,
  reader,
  text,
} from '../../runtime/record.ts';
import { get, message, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

const PickGameType = oneOf('UNKNOWN', 'DOORS_GAME');
export type PickGameType = Of<typeof PickGameType>;

const ProgressInfo = {
  type: PickGameType,
  pickGameId: must(int),
  assetId: text,
  /** Bought or won. They are spent after the free ones. */
  extraPicksAmount: int,
  freePicksAmount: int,
  maxFreePicksAmount: int,
  finishTime: endsIn,
  /** Names this run of the game. */
  guid: must(text),
  /** Completed: the player holds as many free picks as they can. */
  status: oneOf('UNKNOWN', 'ACTIVE', 'COMPLETED'),
  /** Percent of the way to the next free pick. */
  currentProgress: num,
};
export type PickGame = Readonly<Of<typeof ProgressInfo>>;

interface RewardInfo extends Sku {
  /** Which jackpot wheel it leads to. */
  readonly gameConfigId?: string | undefined;
}
/** Some services write the wheel beside the item's id, some into its data. */
const RewardInfo: Field<RewardInfo> = (raw, at) => {
  const sku = Sku(raw, at);
  return { ...sku, gameConfigId: lenient(text)((raw as RewardInfo).gameConfigId ?? sku.skuData['gameConfigId'], at) };
};

const PickResultType = oneOf('REWARD', 'EMPTY', 'MILESTONE_UPGRADE', 'LUCKY_CHARM');

const BoardRecord = {
  pickGameId: must(int),
  currentBoardId: must(int),
  isLastBoard: flag,
  /** For the whole cycle of boards. It is also among the rewards of the last one. */
  cycleReward: maybe(RewardInfo),
  currentActiveCabin: int,
  isLastActiveCabinInSubCycle: flag,
  windowsAmount: int,
  /** What is still behind the windows, in no order. */
  rewards: list(RewardInfo),
  /** The jackpot wheels of this board and of those that follow in the cycle. */
  jackpotWheels: list({ boardId: must(int), gameConfigId: must(text) }),
  /** By how much the next of them pays more, for what the player has found. */
  wheelMultiplier: or(num, 1),
  opened: list({ window: int, result: PickResultType, rewards: list(RewardInfo) }),
};
export type PickGameBoard = Readonly<Of<typeof BoardRecord>>;

const fewestWindows = 4;
/**
 * A server that doesn't count the windows has one for each thing that is or was behind them. One that doesn't list the jackpot
 * wheels names them with the rewards that lead there.
 */
const BoardInfo: Field<Of<typeof BoardRecord>> = (raw, at) => {
  const board = reader(BoardRecord)(raw, at);
  const { currentBoardId: boardId, windowsAmount, rewards, opened, jackpotWheels } = board;
  return {
    ...board,
    windowsAmount: windowsAmount || Math.max(fewestWindows, rewards.length + opened.length),
    jackpotWheels:
      jackpotWheels.length > 0 ? jackpotWheels : rewards.flatMap(({ gameConfigId }) => (gameConfigId ? { boardId, gameConfigId } : [])),
  };
};

const PickResult = {
  outcome: oneOf('UNKNOWN', 'SESSION_COMPLETED', 'SESSION_CONTINUED', 'BOARD_COMPLETED'),
  /** Closed windows. */
  itemsLeft: int,
  totalPicksAmount: int,
  realPickResult: PickResultType,
  rewardInfoList: list(RewardInfo),
};
export type PickResult = Readonly<Of<typeof PickResult>>;

export const PickGameServer = server('stage_data:pick_game_service_path', {
  getPickGameProgressInfo: get('pick-games/progress', { type: must(PickGameType) }, maybe(ProgressInfo)),
  getBoardInfo: get('pick-games/{pickGameId}/board', { pickGameId: must(int), type: must(PickGameType) }, BoardInfo),
  pick: post('pick-games/{pickGameId}/pick', { pickGameId: must(int), type: must(PickGameType), window: or(int, -1) }, PickResult, {
    hasGuid: true,
  }),
});

/** A spin has brought the next free pick nearer. */
export const PickGameProgressed = message(
  'pick-games.progress',
  maybe({
    packageId: must(text),
    laneId: int,
    /** Without a `guid` it only tells that something has moved. */
    userState: inText({ guid: text, progress: num }),
    goal: inText({ target: num }),
  }),
  'UNHEARD',
);
/** The player has got picks, or a game has begun. */
export const PickGameChanged = message('pick-games.changed', ProgressInfo, 'UNHEARD');
