import { request, topic } from '../../../runtime/bus.ts';

/** Skin and pages that tell how the daily treat is played. */
export const X_TREAT_INFO_TAG = 'x_treat_info_pages';

/** A treat for every day on which the player comes, and better ones for a streak. */
export const Treat = topic('GB.XTreat', {
  /** The streak is lost. Answers whether the player begins anew, after which the state is another one. */
  resetProgression: request<void, boolean>('ResetProgression', false),
});
