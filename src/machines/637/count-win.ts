import { win } from '../../machine/entries.ts';
import type { Slot } from '../../machine/slot.ts';
import { type Step, tween } from '../../runtime/steps.ts';

/** The win box counts up by a part of the win, and never beyond the whole. */
export const countWin =
  (coins: number): Step<Slot> =>
  ({ entries, spin }) => {
    const from = entries.get(win);
    const to = Math.min(from + coins, spin.total);
    return to > from && tween(600, (part) => entries.set(win, Math.round(from + (to - from) * part)));
  };
