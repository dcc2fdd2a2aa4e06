import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { rounds } from './rounds.ts';

const clock = 19;

/** Boxing: collected gloves lead to a bout, and wins take down the kangaroo in the other corner. */
export const m433 = machine(433, {
  pictures: { [clock]: 'clock' },
  features: {
    rounds,
    countdown: externalBonus({ type: 'CountdownFreeSpinsWheel', icon: clock }),
    freeSpins: freeSpins(),
    bout: pickBonus({
      name: 'bout',
      picture: '433/punching-ball',
      prizes: [3, 5, 8, 12, 25].map((bets) => ({ bets })),
      asPrize: true,
    }),
    megaWin: megaWin(),
  },
});
