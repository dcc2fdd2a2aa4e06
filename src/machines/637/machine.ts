import { buy } from '../../machine/kit/buy.ts';
import { collections } from '../../machine/kit/collections.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelCarts } from '../../machine/kit/reel-carts.ts';
import { randomWilds } from '../../machine/kit/wilds.ts';
import { machine } from '../../machine/machine.ts';
import { gems } from '../../machine/symbols.ts';

/** A mine of gems. Wilds fall in its free spins, and who will not wait for those buys them. */
export const m698 = machine(698, buy({ name: 'buyFreeSpins', bets: 55, deal: 'freeSpins' }), {
  symbols: gems,
  features: {
    jackpots: jackpots(),
    freeSpins: freeSpins(),
    randomWilds: randomWilds([2, 4]),
    reelCarts: reelCarts(),
    collections: collections({ collectionsId: 698 }),
    megaWin: megaWin(),
  },
});
