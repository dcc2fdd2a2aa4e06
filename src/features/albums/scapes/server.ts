import { endsIn, int, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Mission = {
  /** Keys that its piece of furniture costs. */
  tokensRequired: num,
  /** What the player gets with it, beside the piece. */
  rewards: list(Sku),
};
const ScapesState = {
  tokens: num,
  /** Missing once the whole house is furnished. */
  activeRoom: maybe({
    index: int,
    /** Missing once all its pieces stand. */
    currentMission: maybe(int),
    missions: list(Mission),
  }),
  /** All rooms, in their order. */
  roomsPreview: list({
    coinsReward: num,
    upgrades: list({ missionIndex: int, level: or(int, 2) }),
    /** The dynamic asset with its "preview", and with whatever else the operators have drawn of it. */
    assetId: text,
    missionsCount: maybe(int),
  }),
  finishTime: maybe(endsIn),
};
export type ScapesState = Of<typeof ScapesState>;

// Each names what it is about, so that a piece or a room is paid once, however often it is asked for.
const once = { hasGuid: true } as const;
export const ScapesServer = server('stage_data:scapes_service_path', {
  /** Nothing while there is no season. */
  state: get('state', {}, maybe(ScapesState)),
  completeMission: post('missions/complete', { roomIndex: must(int), missionIndex: must(int) }, must(ScapesState), once),
  /** All its pieces stand, and the player goes on to the next one. */
  completeRoom: post('rooms/complete', { roomIndex: must(int) }, must(ScapesState), once),
  /** Builds all that the player's keys are enough for. */
  completeRemaining: post('complete-remaining', {}, must(ScapesState), once),
});

/** A spin has found some. */
export const TokensChanged = message('scapes.tokens', { tokens: must(num) }, 'REPLAY_LAST');

/** Of held bonuses: what the reward is for. One for anything else is paid like that of a milestone. */
export const ScapesBonusDetails = { rewardType: oneOf('Milestone', 'Room', 'Quest'), roomIndex: int };
/** Of something that the store sells: which piece becomes how fine. */
export const UpgradeData = {
  roomIndex: int,
  missionIndex: int,
  level: or(int, 2),
  multiplier: or(num, 1),
  frameType: text,
  /** The operators' own picture of the finer piece. */
  assetId: text,
  assetName: text,
};
