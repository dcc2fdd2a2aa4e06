import { liveBy } from '../../../runtime/live.ts';
import { endsIn, flag, int, must, num, type Of, or } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';

/** Why the time machine is open, or what has happened; they add up. */
export const TimeMachineTriggerType = { NONE: 0, PURCHASE: 1, TIMER: 2, TIME_TRAVEL: 4 } as const;

const State = {
  /** False where there is no time machine. */
  isValid: flag,
  skinIndex: int,
  /** From 0 to 100. */
  batteryProgress: num,
  /** What the saved win would take of it. */
  batteryProgressDelta: num,
  savedWinAmount: num,
  /** When the battery next charges by itself. */
  timerEnd: endsIn,
  /** It has just done so. */
  isTimerElapsed: flag,
};
export type TimeMachineState = Readonly<Of<typeof State>>;
export type PopupModel = Pick<TimeMachineState, 'batteryProgress' | 'batteryProgressDelta' | 'savedWinAmount'>;

const machineId = must(int);
export const TimeMachineServer = server('stage_data:time_machine_service_path', {
  state: get('time-machine/state', { machineId, triggerType: or(int, 0) }, State),
  reward: post('time-machine/travel', { machineId }, { rewardValue: num }),
});
/** Beside the reels of one machine. */
export const batteryOf = liveBy(TimeMachineServer.state, { movedBySpins: true, movedByPurchases: true });

/** A spin has charged the battery, or its win has been saved. */
export const TimeMachineCharged = message('time-machine-charged', { machineId: int, batteryProgress: num, savedWinAmount: num }, 'UNHEARD');
