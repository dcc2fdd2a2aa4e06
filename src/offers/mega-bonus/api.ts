import { event, topic } from '../../runtime/bus.ts';

/** The lobby starts the wheel by `MegaBonus` of its bottom bar. */
export const MegaBonusEvents = topic('GB.MegaBonusFlow', {
  /** The free wheel has been played and paid, or could not be. */
  regularFlowEnded: event<boolean>('MegaBonusRegularFlowEnded'),
});
