import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';

interface AceSpins {
  readonly albumId?: number;
  readonly count: number;
}
/** How many the player has, as far as the server has told: by a question, or by the last spin. */
export const aceSpins = perSession(() => new Observable<AceSpins>({ count: 0 }));
