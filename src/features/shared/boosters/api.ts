import { request, topic } from '../../../runtime/bus.ts';
import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { flag, list, text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';

export interface BonanzaBooster {
  readonly endsAt: number;
  /** Of the wedges of the mega bonus. */
  readonly multiplier: number;
}
export interface PipvaultBooster {
  readonly endsAt: number;
  readonly isGolden: boolean;
}
/** Those that are active now. */
export interface ActiveBoosters {
  readonly bonanza?: BonanzaBooster;
  readonly pipvault?: PipvaultBooster;
}

export const Boosters = topic('BOOSTERS', {
  /** As the server has them now. */
  getActiveBoosters: request<void, ActiveBoosters>('GetActiveBoosters', {}),
});

/** What is known without asking: `host.get(boosters).value.bonanza?.multiplier`. */
export const boosters = perSession(() => new Observable<ActiveBoosters>({}));

export const BoostersSettings = saved({
  CurrentActive: list(text),
  HasSeenTutorial: flag,
});
