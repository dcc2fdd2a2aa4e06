import { event, topic } from '../../runtime/bus.ts';

/** The open machine, if it was built outside the client. */
export const SharableMachine = topic('GB.SharableMachine', {
  showPayTable: event('ShowPayTable'),
  /** Its logs go to the support. */
  sendLogs: event('SendLogs'),
  /** The player has left it. */
  ended: event<{ machine: number }>('SharableMachineEnded'),
});
