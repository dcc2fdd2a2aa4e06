import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { flyCoins } from './fly-coins.ts';

/** A llama carries what lies on the reels, and now and then it is unloaded. */
export const m488 = machine(488, {
  features: {
    flyCoins,
    saddlebags: pickBonus({
      name: 'saddlebags',
      picture: 'symbols/488-saddlebag',
      prizes: [{ bets: 3 }, { bets: 5 }, { bets: 8 }, { bets: 15 }, { freeSpins: 8 }],
    }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
