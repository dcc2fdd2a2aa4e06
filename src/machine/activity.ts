/** For features that must not disturb the open machine. Make the wait when the feature starts: it listens from then on. */

import type { Host } from '../runtime/host.ts';
import { Gate, idle, type SyncContext } from '../runtime/turns.ts';
import { Machines, type SlotActivity } from './api.ts';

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
  host.on(Machines.spinStarted, () => {
    isSpinning = true;
    gate.isOpen = false;
  });
  host.on(Machines.spinEnded, () => void (isSpinning = false));
  host.on(Machines.activities, (now) => void (gate.isOpen = !isSpinning && isOver(now)));
  host.on(Machines.leave, () => {
    isSpinning = false;
    gate.isOpen = true;
  });
  return (waiting) => gate.wait(waiting);
}

export const spinStoppedSync = (host: Host): SyncContext => slotActivitySync(host, isSpinStopped);

/** Waits until the machine that is being opened is ready. */
export function slotReadySync(host: Host): SyncContext {
  const gate = new Gate();
  host.on(Machines.ready, () => void (gate.isOpen = true));
  return (waiting) => gate.wait(waiting);
}

/** Waits while the player chooses a bet in a popup. */
export const betSelectionPopupSync = (host: Host): SyncContext => idle(host, Machines.betSelectionShown, Machines.betSelectionClosed);
