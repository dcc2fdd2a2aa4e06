import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { nest, shownAsRegular, tiers } from './low-jackpots.ts';

/** After a great jackpot the nest is nearly empty: all jackpots are low until one of them falls. */
export const m568 = machine(568, {
  fields: [{ reels: 5, rows: 4 }],
  converters: [shownAsRegular],
  features: { jackpots: jackpots(tiers, { fallsByLuck: false }), nest, freeSpins: freeSpins({ count: 10 }), megaWin: megaWin() },
});
