import { type Field, int, list, maybe, num, type Of, or, reader } from '../../../runtime/record.ts';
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

/** The game as it stands: its rows from the lowest to the highest, and once it is played the one that was hit. */
export const HitGameState = {
  baseReward,
  rows: list(row),
  /** The place of that row, or -1. */
  won: or(int, -1),
  /** What it has paid. */
  rewards: list(Sku),
};
export type HitGameState = Readonly<Of<typeof HitGameState>>;
