import type { Spin } from '../../machine/answer.ts';
import { progressive } from '../../machine/progressive.ts';
import { set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** So many wilds of a series make another symbol wild. */
export const checkpoints = [3, 15] as const;
export const progressId = 0;
const complete = -1;

/** The server may tell the next checkpoint, or the wilds alone. */
export function progressOf(spin: Spin) {
  const { progress, size, delta } = progressive(spin, progressId);
  const marks = size ? [size] : checkpoints;
  const last = spin.before ? progressive(spin.before, progressId).size : 0;
  const next = marks.find((mark) => progress < mark);
  return {
    currentProgress: progress,
    itemsLeftToNextCheckpoint: next === undefined ? complete : next - progress,
    isCheckpointJustReached: [last, ...marks].some((mark) => progress - delta < mark && mark <= progress),
  };
}

export const updateIndicators: Step<Slot> = ({ spin }) => {
  const { currentProgress, itemsLeftToNextCheckpoint } = progressOf(spin);
  return itemsLeftToNextCheckpoint === complete
    ? par(set('progressive', 'completed'), setText('finished_count', currentProgress))
    : par(
        setText('progress_current_count', currentProgress),
        setText('progress_left_count', itemsLeftToNextCheckpoint),
        set('progressive', 'default'),
      );
};
