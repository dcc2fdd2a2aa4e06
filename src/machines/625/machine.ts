import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';

/** Six reels that pay on ways, and a temple with a bonus round. */
export const m697 = machine(697, {
  fields: [{ reels: 6, rows: 3 }],
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  features: {
    jackpots: jackpots(),
    freeSpins: freeSpins({ count: 12 }),
    temple: pickBonus({ name: 'temple', picture: 'symbols/697-1', prizes: [3, 5, 8, 12, 25].map((bets) => ({ bets })) }),
    megaWin: megaWin(),
  },
});
