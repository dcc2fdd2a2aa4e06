import { clamp } from '../../../runtime/numbers.ts';

/** How long the popup counts. */
export const countMs = 4200;

/** Great wins differ by their number of digits, so what shows them grows with that. */

/** Below it a count is too short for the eye to see the digits grow. */
export const MIN_EXPAND_VALUE = 1000;
const [PROGRESS_MIN_LOG, PROGRESS_MAX_LOG] = [4, 10];

/** A count that multiplies by the same factor in equal times. It ends exactly on its target. */
export function logSpaceInterpolation(t: number, target: number): number {
  if (t >= 1) return target;
  if (target <= MIN_EXPAND_VALUE) return t * target;
  const [from, to] = [Math.log10(MIN_EXPAND_VALUE), Math.log10(target)];
  return 10 ** (from + t * (to - from));
}

export const easeInQuadratic = (t: number): number => t * t;

/** How great an amount is, from 0 to 1. */
export function calculateProgress(value: number): number {
  const log = value > 0 ? Math.log10(value) : 0;
  return clamp((log - PROGRESS_MIN_LOG) / (PROGRESS_MAX_LOG - PROGRESS_MIN_LOG), 0, 1);
}
