/** What panel, widget and bet indicator know while the player sits at a machine. */

import { hasFlag } from '../../framework/feature.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { counted, label, states, type View } from '../../framework/views/view.ts';
import { widgetAskForFocus } from '../../framework/widgets/tile.ts';
import { afterReels, type BetInfo, Machines, openMachine } from '../../machine/api.ts';
import { clock } from '../../runtime/clock.ts';
import { type Host, perSession, Session } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import { logEvent } from '../../runtime/server.ts';
import { words } from '../../runtime/words.ts';
import { HiddenObject } from './api.ts';
import { areAllCollected, getProgressAmount, isEligible } from './model.ts';
import { machineProgress } from './service.ts';

/** As far as the player has seen it: a thing that a spin brings shows when the reels have stopped. */
export const shownProgress = afterReels(machineProgress, undefined);

/** Milliseconds for which the player sees a new thing. */
export const newItemMs = 1500;
/** Panels that are in sight. They show new things themselves. */
export const openPanels = perSession(() => new Set<Host>());

/** The bet of the open machine, as soon as it has one. */
const currentBet = perSession((session) => {
  const bet = new Observable<BetInfo | undefined>(undefined);
  session.on(Machines.betChanged, (now) => void (bet.value = now));
  return bet;
});

export interface BetState {
  readonly isEligible: boolean;
  /** How full the indicator is, from 0 to 100. */
  readonly fill: number;
  /** The player has chosen another bet, or has just played a round. */
  readonly isNews: boolean;
}

/** Panel, widget and indicator all follow the bet; the others hear once of it. */
const announcement = perSession(() => ({ isPlanned: false }));
function announce(host: Host): void {
  const [session, plan] = [host.get(Session), host.get(announcement)];
  if (plan.isPlanned) return;
  plan.isPlanned = true;
  queueMicrotask(() => {
    plan.isPlanned = false;
    if (!session.ended) session.publish(HiddenObject.eligibilityUpdated);
  });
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
    announce(host);
  };
  host.on(HiddenObject.played, () => void (hasPlayed = true));
  bet.value = await openMachine(host);
  bet.watch(host, update);
  host.on(progress.changed, update);
}

/** Milliseconds: whoever changes the bet again and again is not called each time. */
const quietMs = 3000;
/** Answers whether the indicator may call the player now. */
export function attention(): (now: number) => boolean {
  let last = -Infinity;
  return (now) => {
    const isQuiet = now - last >= quietMs;
    last = now;
    return isQuiet;
  };
}

/** A bet that can bring things brings the feature into view. */
export function callForBet(host: Host, shine = () => {}): void {
  if (!hasFlag(host, 'hiddenObjectsBetIndicator')) return;
  const mayCall = attention();
  const call = ({ isEligible, isNews }: BetState) => {
    const isComplete = areAllCollected(host.get(shownProgress).value?.toCollectItems ?? []);
    if (!isEligible || !isNews || isComplete || !mayCall(clock.now())) return;
    shine();
    host.get(widgetAskForFocus).emit({ widget: 'HIDDEN_OBJECT' });
  };
  host.start(() => followBet(host, call));
}

export const hintParts = { hint: counted({ ...states('hintBtn', 'up', 'dis'), kind: 'button' } as const), hints: label('hintsTxt') };

/** How many hints the player has, and the way to more of them. */
export function offerHints(host: Host, view: View<typeof hintParts>): void {
  host.get(shownProgress).watch(host, (progress) => void (view.hints.text = String(progress?.hints ?? 0)));
  host.on(view.hint.tapped, async () => {
    view.hint.state = 'dis';
    logEvent(host, 'HIDDEN_OBJECT_WIDGET_HINT_CLICKED', {});
    try {
      const offer = { transactionSourceType: 'HIDDEN_OBJECT_OFFER_WIDGET', showImmediately: true } as const;
      if (!(await host.ask(HiddenObject.sellHints, offer)))
        host.start(() => showTip(host, view.hint, words(host, 'hiddenObject_hintsHeld', host.get(shownProgress).value?.hints ?? 0)));
    } finally {
      if (!host.ended) view.hint.state = 'up';
    }
  });
}
