import { rangeWithout, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';

/** What lies under the things of a board, and which of them are open, in their order. */
export interface Board {
  readonly values: readonly number[];
  readonly picked: number[];
}
export const dealt = (random: Random, values: readonly number[]): Board => ({ values: random.shuffle(values), picked: [] });
export const closed = ({ values, picked }: Board): number[] => rangeWithout(values.length, picked);
export const opened = ({ values, picked }: Board): number[] => picked.map((item) => values[item]!);
/** In bets. What is not above 0 is no coins but something else. */
export const coinsIn = (values: readonly number[]): number => sum(values.filter((value) => value > 0));
/** Only coins grow with the bet. */
export const told = (value: number, bet: number): number => (value > 0 ? value * bet : value);
