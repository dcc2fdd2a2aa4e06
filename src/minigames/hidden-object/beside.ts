/** What panel, widget and bet indicator know while the player sits at a machine. */

import { afterReels, type BetInfo, Machine, openMachine } from '../../machine/api.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import { HiddenObject } from './api.ts';
import { getProgressAmount, isEligible } from './model.ts';
import { machineProgress } from './service.ts';

/** As far as the player has seen it: a thing that a spin brings shows when the reels have stopped. */
export const shownProgress = afterReels(machineProgress, undefined);

/** The bet of the open machine, as soon as it has one. */
const currentBet = perSession((session) => {
  const bet = new Observable<BetInfo | undefined>(undefined);
  session.on(Machine.betChanged, (now) => void (bet.value = now));
  return bet;
});

export interface BetState {
  readonly isEligible: boolean;
  /** How full the indicator is, from 0 to 100. */
  readonly fill: number;
  /** The player has chosen another bet, or has just played a round. */
  readonly isNews: boolean;
}

/** Tells how the bet stands to the things, each time that one of them has changed. */
export async function followBet(host: Host, see: (state: BetState) => void): Promise<void> {
  const [bet, progress] = [host.get(currentBet), host.get(shownProgress)];
  let last = 0;
  let hasPlayed = false;
  const update = () => {
    if (!progress.value || !bet.value) return;
    const { totalBet } = bet.value;
    const isNews = Math.abs(totalBet - last) > Number.EPSILON || hasPlayed;
    [last, hasPlayed] = [totalBet, false];
    see({ isEligible: isEligible(progress.value, totalBet), fill: getProgressAmount(bet.value, progress.value), isNews });
    host.publish(HiddenObject.eligibilityUpdated);
  };
  host.on(HiddenObject.played, () => void (hasPlayed = true));
  bet.value = await openMachine(host);
  bet.watch(host, update);
  host.on(progress.changed, update);
}
