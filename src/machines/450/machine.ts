import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

/** Three mushrooms lead to the fireflies. Their lanterns are lit before the lines of the spin pay. */
export const m450 = machine(450, {
  features: {
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(), // before the game, whose win has a show of its own
    fireflies: externalBonus({ type: 'FireflyLanterns', icon: 12, isBeforeWinLines: true }),
  },
  pictures: { 12: '450-mushroom' },
});
