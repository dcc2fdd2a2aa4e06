import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { freeSpinsIndicator, modes } from './indicator.ts';
import { repeatWin, soup, startText } from './repeat-win.ts';

export const pots = { minor: 13, major: 14, grand: 15 } as const;
const numbers = { minor: 1, major: 2, grand: 3 } as const;

/** Free spins begin with an amount that every bowl of soup pays again. Pots win jackpots, sometimes several at once. */
export const m498 = machine(498, {
  pictures: { [soup]: 'soup', ...picturesByKind(pots, (tier) => `pot-${tier}`) },
  features: {
    jackpotIcons: jackpots(
      { minor: 20, major: 100, grand: 1000 },
      {
        fallsByLuck: false,
        tierIcons: pots,
        key: 'bubblingStockpot',
        ids: numbers,
        scene: (tier) => `slot/popups/jackPotWin/jackpot${numbers[tier as keyof typeof numbers]}.object`,
      },
    ),
    freeSpins: freeSpins({
      modes,
      modeByScatters: true,
      counter: false,
      startTexts: (spin, m) => ({ RepeatWin: startText(spin, m) }),
    }),
    freeSpinsIndicator,
    repeatWin,
    megaWin: megaWin(),
  },
});
