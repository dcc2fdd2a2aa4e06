import { perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';

export interface JackpotPool {
  readonly type: 'MINOR' | 'MAJOR' | 'GRAND' | 'SUPER';
  readonly prize: number;
}
export interface JackpotGameInfo {
  /** Machines with the same id share it. */
  readonly jackpot: { readonly id: number; readonly pools: readonly JackpotPool[] };
}

/** The latest jackpots by machine number. Empty while the jackpot service is off or has no data. */
export const jackpotGames = perSession(() => new Observable<ReadonlyMap<number, JackpotGameInfo>>(new Map()));
