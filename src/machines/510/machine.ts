import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { machine } from '../../machine/machine.ts';
import { scatter, wildCovers } from './orchard.ts';

/** Baskets that fill a whole reel are wild, and stay for respins. */
export const m510 = machine(510, {
  anticipation: [{ icons: [scatter], needs: 3, possibleIconsAmountPerReels: [1, 1, 1, 1, 1] }],
  features: { wildCovers, respinCounter, freeSpins: freeSpins({ count: 9 }), megaWin: megaWin() },
});
