import { kindOf, type Spin } from '../answer.ts';
import { routeAfterBonus } from './legacy.ts';

export interface BonusResult {
  readonly freeSpins?: number;
  readonly mode?: number; // of those
  readonly win?: number;
}

/**
 * For `Slot.modify`: a bonus game is over that was not played through the machine's own requests. Its free spins open a
 * series or join the one that runs.
 */
export const afterBonus =
  ({ freeSpins: won = 0, mode, win = 0 }: BonusResult = {}) =>
  (spin: Spin): Spin => {
    const [left, total] = [spin.freeSpins.left + won, spin.freeSpins.total + won];
    const counted = { ...spin.freeSpins, left, total, won, mode: mode ?? spin.freeSpins.mode };
    const next = routeAfterBonus({ freeSpins: counted, respins: spin.respins });
    return {
      ...spin,
      route: { current: spin.route.next, next },
      was: 'bonus',
      next: kindOf(next),
      isBonus: false,
      win,
      total: spin.total + win,
      freeSpins: { ...counted, first: next === 'freeSpin' && left === total },
    };
  };
