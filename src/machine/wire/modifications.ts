import { kindOf, type Spin, type Trigger } from '../answer.ts';
import { routeAfterBonus } from './legacy.ts';

export interface BonusResult {
  readonly freeSpins?: number;
  readonly mode?: number; // of those
  readonly win?: number;
  /** Respins that begin, such as a coin grab. */
  readonly respins?: number;
  /** What it tells the machine's features. */
  readonly triggers?: readonly Trigger[];
  /** Nothing sticks any more. */
  readonly resetSticky?: boolean;
}

/**
 * For `Slot.modify`: a bonus game is over that was not played through the machine's own requests. Its free spins open a
 * series or join the one that runs.
 */
export const afterBonus =
  ({ freeSpins: won = 0, mode, win = 0, respins: begun = 0, triggers = [], resetSticky = false }: BonusResult = {}) =>
  (spin: Spin): Spin => {
    const [left, total] = [spin.freeSpins.left + won, spin.freeSpins.total + won];
    const counted = { ...spin.freeSpins, left, total, won, mode: mode ?? spin.freeSpins.mode };
    const respins = begun ? { left: begun, total: begun } : spin.respins;
    const next = routeAfterBonus({ freeSpins: counted, respins });
    return {
      ...spin,
      route: { current: spin.route.next, next },
      was: 'bonus',
      next: kindOf(next),
      isBonus: false,
      respins,
      triggers: [...spin.triggers, ...triggers],
      changes: resetSticky ? spin.changes.filter(({ by }) => by !== 'previousStickyIcons') : spin.changes,
      win,
      total: spin.total + win,
      freeSpins: { ...counted, first: next === 'freeSpin' && left === total },
    };
  };
