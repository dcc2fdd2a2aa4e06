import { event, topic } from '../../../runtime/bus.ts';

export const SlotSnakes = topic('GB.SlotSnakes', {
  /** The player has seen that a question mark on the board has risen. */
  levelUpFinished: event<boolean>('QuestionMarkLevelUpFinished'),
});
