import { rangeWithout, sum } from '../../runtime/numbers.ts';
import type { Random } from '../../runtime/random.ts';

/** A dealt board, in bets: what lies under the items, and which of them are open, in their order. */
export interface PickBoard {
  readonly values: readonly number[];
  readonly picked: number[];
  readonly multiplier: number;
}

export const dealBoard = (values: readonly number[], random: Random, multiplier = 1): PickBoard => ({
  values: random.shuffle(values),
  picked: [],
  multiplier,
});

export const closedItems = ({ values, picked }: PickBoard): number[] => rangeWithout(values.length, picked);

/** An empty item ends the round, and so does the last one. */
export const isOver = ({ values, picked }: PickBoard): boolean =>
  picked.length === values.length || (picked.length > 0 && values[picked.at(-1)!]! <= 0);

/** In bets, before the multiplier. */
export const wonOn = ({ values, picked }: PickBoard): number => sum(picked.map((item) => Math.max(0, values[item]!)));

/** What the client may know. Closed items stay secret until the end. */
export function tellBoard(board: PickBoard, bet: number) {
  const { values, picked, multiplier } = board;
  const coins = (bets: number) => Math.round(bets * bet);
  const amount = coins(wonOn(board));
  return {
    userSelection: picked.at(-1) ?? -1,
    userChoices: [...picked],
    values: (isOver(board) ? values : picked.map((item) => values[item]!)).map(coins),
    multiplayer: multiplier,
    amount,
    totalWin: isOver(board) ? amount * multiplier : 0,
  };
}
