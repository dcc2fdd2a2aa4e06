import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';

/** How many the player has, as far as the server has told: by a question, or by the last spin. */
export const aceSpins = perSession(() => new Observable<number>(0));
