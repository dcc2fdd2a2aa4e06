import { event, request, topic } from '../../runtime/bus.ts';
import { int, list, type Of, text } from '../../runtime/record.ts';
import { message } from '../../runtime/server.ts';

/** What the parts of the tower tell each other. */
export const Belfry = topic('BELFRY_SQUARE', {
  /** Shows what a coin grab has brought. */
  showInfoBoard: event('SHOW_COIN_GRAB_INFO_BOARD'),
  averageBet: event<number>('AVERAGE_BET_FOR_INFO_BOARD'),
  /** So many steps up the tower. */
  progress: event<number>('COIN_GRAB_PROGRESS_UPDATE'),
  /** Whether the server has told all that it should have of the mission with this id. */
  checkProgress: request<number, { readonly isCorrect: boolean }>('CHECK_MISSION_PROGRESS', { isCorrect: true }),
});
export const BelfryCoinGrab = topic('BELFRY_SQUARE_COIN_GRAB', {
  /** The board has been read. */
  finished: event('FINISH_COIN_GRAB'),
});

const amounts = list({ id: text, amount: int });
/** How far the player is after a coin grab, or after a mission. */
export const CoinGrabEnded = message('chips.collecting.update.BexwoldCoinGrabEnded', { coinGrabEnded: amounts }, 'UNHEARD');
const missions = list({ amount: { missionId: int, goalLimit: int, spinLimit: int } });
export const CurrentMission = message('chips.collecting.update.BexwoldCurrentMission', { currentMission: missions }, 'UNHEARD');
export const MissionProgress = message('chips.collecting.update.BexwoldMissionProgress', { missionProgress: amounts }, 'UNHEARD');
/** Any of these may also come in one message, beside what it tells of the power-up. */
export const TowerUpdate = message(
  'chips.collecting.update.Bexwold',
  { coinGrabEnded: amounts, currentMission: missions, missionProgress: amounts, bexwoldMissionProgress: amounts },
  'UNHEARD',
);

export type Missions = Of<typeof missions>;
export type Amounts = Of<typeof amounts>;

/** What the amounts in these messages count. The chips service knows them under the same names. */
export const ids = {
  mainProgress: 'bexwoldMainProgress',
  /** A coin grab has ended a mission early, which counts as well. */
  mainProgressForSkipMission: 'bexwoldMainProgressForSkipMission',
  averageBet: 'bexwoldAverageBet',
  mission: 'bexwoldMission',
  missionSpins: 'bexwoldMissionSpinsCount',
  missionProgress: 'bexwoldMissionProgress',
} as const;
/** Of a mission at the chips service. */
export const missionKeys = { missionId: 'missionId', spinLimit: 'spinLimit', goalLimit: 'goalLimit' } as const;

/** The clock on which the next mission is drawn, and the window that turns at the top. */
export const missionWheel = 'TamberluneMissionSelectorWheel';
export const finalWheel = 'TamberluneFinalWheel';
