import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotPick } from '../../machine/kit/jackpot-pick.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { scatterValues } from '../../machine/kit/scatter-values.ts';
import { mystery } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';

const [mask, emerald, coin] = [20, 12, 13];
const passing = [2, mask, 5, 9, mask, 3, 7, 10, mask, 4, 8, 11];

/** Six reels that pay on ways, and a temple with three doors. One may lead to a game for the jackpots. */
export const m697 = machine(697, {
  fields: [{ reels: 6, rows: 3 }],
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  // In free spins, more of what pays at once runs past than really comes.
  stripsOnAnswer: [
    mystery({
      when: ({ next }) => next === 'freeSpin',
      strips: [0, 1, 2, 3, 4, 5].map((reel) => [...passing.slice(reel * 2), ...passing.slice(0, reel * 2)]),
      icon: mask,
      into: [[50, emerald], [70, coin], [100, 6]], // prettier-ignore
    }),
  ],
  features: {
    jackpots: jackpots(),
    freeSpins: freeSpins({ count: 12 }),
    scatterValues: scatterValues({ green: emerald, gold: coin }),
    selector: machineGame({ name: 'selector', load: () => import('./selector.ts') }),
    jackpotPick: jackpotPick({ asPrize: true }),
    megaWin: megaWin(),
  },
});
