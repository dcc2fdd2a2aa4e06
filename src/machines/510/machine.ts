import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { machine } from '../../machine/machine.ts';
import { canStillWin, neededScatters, scatter, wildCovers } from './orchard.ts';

/** Baskets that fill a whole reel are wild, and stay for respins. */
export const m510 = machine(510, {
  anticipation: [{ icons: [scatter], needs: neededScatters, possibleIconsAmountPerReels: [1, 1, 1, 1, 1] }],
  playsScatterSound: canStillWin,
  features: { wildCovers, respinCounter, freeSpins: freeSpins({ count: 9 }), megaWin: megaWin() },
});
