import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import type { StoryProgress } from './api.ts';

interface ShownProgress extends StoryProgress {
  /** Stages on the way to the goal, the nearest first. */
  readonly steps: readonly number[];
}
/** Of the open machine; nothing where it tells no story. */
export const storyProgress = perSession(() => new Observable<ShownProgress | undefined>(undefined));
