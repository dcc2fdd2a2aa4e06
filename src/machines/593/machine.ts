import { buy } from '../../machine/kit/buy.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mysteryIcons } from '../../machine/kit/mystery-icons.ts';
import { revealed } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { dust, dustScene, herd, isRevealed, settled } from './herd.ts';

/** Dust rolls over the prairie. When it settles, the same animal stands wherever it was. */
export const m593 = machine(
  593,
  {
    pictures: { [dust]: '593-dust' },
    converters: [settled],
    stripsOnAnswer: [revealed([dust])],
    panel: { total: (spin) => (isRevealed(spin) ? undefined : spin.total) },
    features: {
      mysteryReveal: mysteryIcons({ icon: dust, scene: dustScene }),
      jackpots: jackpots(),
      herd,
      freeSpins: freeSpins({ count: 10 }),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 19, deal: 'freeSpins' }),
);
