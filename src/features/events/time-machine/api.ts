import { event, topic } from '../../../runtime/bus.ts';

/** As the server tells it; `server.ts` has all of it. */
interface State {
  readonly batteryProgress: number;
  readonly savedWinAmount: number;
}

export const TimeMachine = topic('GB.TimeMachine', {
  /** The battery has charged by itself. */
  timerElapsed: event<State>('TIMER_ELAPSED'),
  closed: event<State>('CLOSED'),
  /** The player has travelled back to a win. */
  rewarded: event<{ readonly rewardValue: number }>('REWARDED'),
});
