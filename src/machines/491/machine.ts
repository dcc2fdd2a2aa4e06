import { freeSpins } from '../../machine/kit/free-spins.ts';
import { flyIcons } from '../../machine/kit/icons.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { expandingWilds } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';

const coins = [12, 13];

/** Wilds grow over their reels, and coins fly into a treasure. */
export const m491 = machine(491, {
  features: {
    expandingWilds: expandingWilds({ untold: true }),
    freeSpins: freeSpins({ counter: 'left', pays: [2, 6, 20], seriesMultipliers: [2, 5] }),
    flyingCoins: flyIcons({ icons: coins, to: 'treasure' }),
    megaWin: megaWin(),
  },
});
