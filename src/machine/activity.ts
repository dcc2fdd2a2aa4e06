/** For features that must not disturb the open machine. Make the wait when the feature starts: it listens from then on. */
import { IObservableViewContext } from '../framework/feature.ts';
import { type Host, perSession } from '../runtime/host.ts';
import type { Gives } from '../runtime/inject.ts';
import { Observable, type Watchable } from '../runtime/observable.ts';
import { Gate, idle, type SyncContext } from '../runtime/turns.ts';
import { Machine, type SlotActivity } from './api.ts';

export const hasSpinActivity = (now: SlotActivity): boolean => now.areFreespinsActive || now.areRespinsActive;

export const hasSlotActivity = (now: SlotActivity): boolean =>
  hasSpinActivity(now) || now.areAnyBonusesActive || now.areAnyMinigamesActive || now.areAnyPopupsLeft || now.areAnyModulesMinigameActive;

export const noSlotActivity = (now: SlotActivity): boolean => !hasSlotActivity(now);

/** Respins and mini games count as stopped. */
export const isSpinStopped = (now: SlotActivity): boolean => !now.areAnyBonusesActive && !now.areAnyPopupsLeft && !now.areFreespinsActive;

/** Waits while a spin goes on, and after it until the machine's activity is as wanted: `slotActivitySync(host, noSlotActivity)`. */
export function slotActivitySync(host: Host, isOver: (now: SlotActivity) => boolean): SyncContext {
  const gate = new Gate(true);
  let isSpinning = false;
  host.on(Machine.spinStarted, () => {
    isSpinning = true;
    gate.isOpen = false;
  });
  host.on(Machine.spinEnded, () => void (isSpinning = false));
  host.on(Machine.activities, (now) => void (gate.isOpen = !isSpinning && isOver(now)));
  host.on(Machine.leave, () => {
    isSpinning = false;
    gate.isOpen = true;
  });
  return (waiting) => gate.wait(waiting);
}

export const spinStoppedSync = (host: Host): SyncContext => slotActivitySync(host, isSpinStopped);

/** Waits until the machine that is being opened is ready. */
export function slotReadySync(host: Host): SyncContext {
  const gate = new Gate();
  host.on(Machine.ready, () => void (gate.isOpen = true));
  return (waiting) => gate.wait(waiting);
}

/** Waits while the player chooses a bet in a popup. */
export const betSelectionPopupSync = (host: Host): SyncContext => idle(host, Machine.betSelectionShown, Machine.betSelectionClosed);

/**
 * What the player may see of a value that spins move: the server tells it before the reels have stopped, and this one
 * follows when the spin is over. `export const shownQuest = afterReels(quest, noQuest)` is the source of widgets and arenas.
 */
export const afterReels = <T>(source: Gives<Watchable<T>>, first: T): Gives<Observable<T>> =>
  perSession((session) => {
    const shown = new Observable(first);
    let [newest, isSpinning] = [first, false];
    const catchUp = () => {
      isSpinning = false;
      shown.value = newest;
    };
    session.on(Machine.spinStarted, () => void (isSpinning = true));
    session.on(Machine.spinEnded, catchUp);
    session.on(session.get(IObservableViewContext).viewContextChanged, catchUp);
    session.get(source).watch(session, (value) => {
      newest = value;
      if (!isSpinning) catchUp();
    });
    return shown;
  });
