import { event, request, topic } from '../../../runtime/bus.ts';
import { oneOf, text } from '../../../runtime/record.ts';
import { message } from '../../../runtime/server.ts';

/** Skin and pages that tell how the daily treat is played. */
export const X_TREAT_INFO_TAG = 'x_treat_info_pages';

/** How the streak stands. `UNKNOWN` when it cannot be told. */
export const momentumStatuses = ['UNKNOWN', 'RUNNING', 'CLAIMED_TODAY', 'LOST'] as const;
export type XTreatMomentumStatus = (typeof momentumStatuses)[number];

/** The treat of every day. The server may have others. */
export const dailyTreat = 'DAILY';

/** A treat is ready or has been taken, perhaps on another device, or a streak is lost. */
export const TreatNotification = message('xtreat.notification', { treatType: text, kind: oneOf('UNKNOWN', 'READY', 'TAKEN', 'LOST') });

export interface XTreatOpenParams {
  /** Where the player comes from. */
  readonly openSource: string;
  readonly treatType: string;
}

/** A treat for every day on which the player comes, and better ones for a streak. */
export const Treat = topic('GB.XTreat', {
  /** Shows the treats where the asker is. False where they can't be shown: the daily dashes have them on their own screen. */
  openArena: request<XTreatOpenParams, boolean>('OpenXTreatArena', false),
  /** The streak is lost. Answers whether the player has gone on with it or begun anew, after which the state is another one. */
  resetProgression: request<void, boolean>('ResetProgression', false),
  momentumStatus: request<{ readonly treatType: string }, XTreatMomentumStatus>('GetMomentumStatus', 'UNKNOWN'),
  /** For the open screen. */
  reopenArena: event('ReopenXTreatArena'),
  closeArena: event('CloseXTreatArena'),
});
