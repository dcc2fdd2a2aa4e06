import { int, list, or, text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';

export const ChoiceNotes = saved({
  /** What the player had put together when they left. */
  SelectedFreeSpins: { mode: or(int, -1), multiplierOption: text, freeSpins: int },
  /** They have looked at these, so they are not new any more. */
  SeenFeatureModes: list(int),
});
