import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import type { StoryProgress } from './api.ts';

/** Of the open machine; nothing where it tells no story. */
export const storyProgress = perSession(() => new Observable<StoryProgress | undefined>(undefined));
