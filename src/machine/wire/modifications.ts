import { kindOf, type Spin, type Trigger } from '../answer.ts';
import { fieldsFor, fieldsOf, type Machine } from '../machine.ts';
import { routeAfterBonus } from './legacy.ts';
import { fieldsDuring } from './read-answer.ts';

export interface BonusResult {
  readonly freeSpins?: number;
  readonly mode?: number; // of those
  readonly win?: number;
  /** What was won before the series that it opens: all of the spin, if left out. */
  readonly initialWin?: number;
  /** At which its free spins are played, where that is another one. */
  readonly featureBet?: number;
  /** So many fields turn in them. */
  readonly gameFields?: number;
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
  (machine: Machine, result: BonusResult = {}) =>
  (spin: Spin): Spin => {
    const { freeSpins: won = 0, mode, win = 0, respins: begun = 0, triggers = [], resetSticky = false, gameFields = 1 } = result;
    const [left, total] = [spin.freeSpins.left + won, spin.freeSpins.total + won];
    const counted = { ...spin.freeSpins, left, total, won, mode: mode ?? spin.freeSpins.mode };
    const respins = begun ? { left: begun, total: begun } : spin.respins;
    const next = routeAfterBonus({ freeSpins: counted, respins });
    const first = next === 'freeSpin' && left === total;
    const featureBet = (won && result.featureBet) || spin.featureBet;
    const bet = next === 'freeSpin' ? featureBet : spin.bet;
    const ofMode = fieldsFor(machine, { kind: 'freeSpin', route: next, mode: counted.mode }, spin);
    const opened = gameFields > 1 ? [...fieldsOf(machine).keys()].slice(0, gameFields) : (ofMode ?? fieldsDuring('freeSpin', machine));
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
      bet,
      baseBet: (spin.baseBet * bet) / spin.bet,
      featureBet,
      toSpin: next === 'spin' ? fieldsDuring('spin', machine) : first ? opened : spin.toSpin,
      freeSpins: { ...counted, first, initialWin: first ? result.initialWin || spin.total + win : counted.initialWin },
    };
  };
