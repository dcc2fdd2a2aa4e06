import { type Field, int, list, maybe, num, type Of, reader } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** The bonus service's type of these games. */
export const hitGameType = 'Hit';

const wrapped = reader({ skuModel: maybe(Sku) });
/** Alone, or in a record of its own. */
const baseReward: Field<Sku> = (raw, at) => wrapped(raw, at).skuModel ?? Sku(raw, at);

const readRow = reader({ multiplier: maybe(num), rowState: { multiplier: num } });
const row: Field<{ readonly multiplier: number }> = (raw, at) => {
  const { multiplier, rowState } = readRow(raw, at);
  return { multiplier: multiplier ?? rowState.multiplier };
};

const readState = reader({
  baseReward,
  /** From the lowest to the highest. */
  rows: list(row),
  /** The place of the row that was hit. */
  won: maybe(int),
  /** What it has paid. */
  rewards: list(Sku),
});
type State = ReturnType<typeof readState>;

/** The row that was hit, by what it has paid; the lowest one where none fits. */
function paidRow({ baseReward, rows, rewards: [reward] }: State): number {
  const paid = (reward?.skuData.amount ?? 0) / (baseReward.skuData.amount ?? 1);
  return Math.max(
    0,
    rows.findIndex(({ multiplier }) => multiplier === paid),
  );
}
/** The game as it stands. `won` is -1 until it is played; one that has paid is played, also if the server doesn't tell the row. */
export const HitGameState: Field<Readonly<State & { won: number }>> = (raw, at) => {
  const state = readState(raw, at);
  return { ...state, won: state.won ?? (state.rewards.length > 0 ? paidRow(state) : -1) };
};
export type HitGameState = Of<typeof HitGameState>;
