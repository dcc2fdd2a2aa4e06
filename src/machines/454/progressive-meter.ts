import type { Spin } from '../../machine/answer.ts';
import { progressive } from '../../machine/progressive.ts';
import { set, text } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** So many wilds of a series make another symbol wild. */
export const checkpoints = [3, 15] as const;
export const progressId = 0;
const complete = -1;

export function progressOf(spin: Spin) {
  const { progress, size, isFilled, isJustFinished } = progressive(spin, progressId);
  return {
    currentProgress: progress,
    itemsLeftToNextCheckpoint: isFilled ? complete : (size || checkpoints[0]) - progress,
    isCheckpointJustReached: isJustFinished,
  };
}

export const updateIndicators: Step<Slot> = ({ spin }) => {
  const { currentProgress, itemsLeftToNextCheckpoint } = progressOf(spin);
  return itemsLeftToNextCheckpoint === complete
    ? par(set('progressive', 'completed'), text('finished_count', currentProgress))
    : par(
        text('progress_current_count', currentProgress),
        text('progress_left_count', itemsLeftToNextCheckpoint),
        set('progressive', 'default'),
      );
};
