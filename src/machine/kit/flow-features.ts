import type { coinGrab } from './coin-grab.ts';
import type { freeSpins } from './free-spins.ts';
import type { jackpots } from './jackpots.ts';
import type { megaWin } from './mega-win.ts';

/** Those whose steps a machine puts into an order of its own: see the `flow` of its recipe. */
export interface FlowFeatures {
  readonly jackpots: ReturnType<typeof jackpots>;
  readonly freeSpins: ReturnType<typeof freeSpins>;
  readonly coinGrab: ReturnType<typeof coinGrab>;
  readonly megaWin: ReturnType<typeof megaWin>;
}
