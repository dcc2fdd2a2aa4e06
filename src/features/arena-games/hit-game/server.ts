import { int, list, num, type Of, or } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** The bonus service's type of these games. */
export const hitGameType = 'Hit';

/** The game as it stands: its rows from the lowest to the highest, and once it is played the one that was hit. */
export const HitGameState = {
  baseReward: Sku,
  rows: list({ multiplier: num }),
  /** The place of that row, or -1. */
  won: or(int, -1),
  /** What it has paid. */
  rewards: list(Sku),
};
export type HitGameState = Readonly<Of<typeof HitGameState>>;
