import { endsIn, flag, int, list, maybe, num, type Of, or, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

const Usage = { processed: int, max: int };
const Model = {
  isActive: flag,
  endTime: or(endsIn, 0),
  boostPercent: num,
  spinsLeft: int,
  winsLeft: int,
  spinsUsage: Usage,
  winsUsage: maybe(Usage),
  totalBoostAmount: num,
  totalWinAmount: num,
  boostFreeSpinsMachineIds: list(int),
};
/** So much more of every win, for some spins or wins, and for some time. */
export type BetBoosterModel = Of<typeof Model>;

export const BetBoosterServer = server('stage_data:bet_booster_service_path', { state: get('state', {}, Model) });
export const BetBoosterChanged = message('bet-booster-changed', Model);

/** What others of the player's group bet. */
export const AverageBet = message(
  'average-bet',
  { groupId: maybe(text), averageBet: maybe({ id: maybe(text), averageBet: num }) },
  'REPLAY_LAST',
);
