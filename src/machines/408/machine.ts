import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { winningWilds } from '../../machine/kit/winning-wilds.ts';
import { machine } from '../../machine/machine.ts';
import { allJackpotIcons, jackpotsOnReels, type Tier, tiers } from './jackpot-icons.ts';

const wild = 0;
const ids: Readonly<Record<Tier, number>> = { minor: 0, major: 1 };

/** Jackpots lie on the three reels in the middle, some of them under ice. In free spins the ice melts. */
export const m408 = machine(408, {
  panel: { welcome: 'machine_lines_and_feature' },
  features: {
    jackpotsOnReels,
    jackpots: jackpots(tiers, {
      ids,
      scene: (tier) => `slot/popups/jackPotWin/jackpot${ids[tier as Tier]}.object`,
      icons: allJackpotIcons,
      fallsByLuck: false,
    }),
    winningWilds: winningWilds({ icons: [wild] }),
    freeSpins: freeSpins({ counter: 'left' }),
    megaWin: megaWin(),
  },
});

export const m463 = machine(463, m408);
