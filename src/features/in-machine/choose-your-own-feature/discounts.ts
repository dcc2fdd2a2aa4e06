import { sum } from '../../../runtime/numbers.ts';
import { type Discount, localTime } from './server.ts';

interface RunningDiscounts {
  /** All that the server has named add up. */
  readonly total: number;
  /** Milliseconds until the last one ends. */
  readonly left: number;
}

/** Nothing, once all are over. */
export function runningDiscounts(discounts: readonly Discount[], now = localTime()): RunningDiscounts | undefined {
  const left = Math.max(0, ...discounts.map(({ EndLocalTimestamp }) => Math.trunc(EndLocalTimestamp - now)));
  return left > 0 ? { left, total: sum(discounts.map(({ Discount }) => Discount)) } : undefined;
}

/** Milliseconds until the next one ends, and prices change. */
export const untilNextChange = (discounts: readonly Discount[], now = localTime()): number =>
  Math.min(...discounts.map(({ EndLocalTimestamp }) => EndLocalTimestamp - now).filter((left) => left > 0));
