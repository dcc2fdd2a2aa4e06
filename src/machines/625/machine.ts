import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotPick } from '../../machine/kit/jackpot-pick.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mystery } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { flowOf } from './flow.ts';
import { jackpotTeaser } from './jackpot-teaser.ts';
import { repeatWinPanel } from './repeat-win-panel.ts';
import { bottomSplash, goldScatter, greenScatter, scatterPay } from './scatter-pay.ts';

const [coin, mysteryIcon] = [14, 20];
const passing = [2, mysteryIcon, 5, 9, mysteryIcon, 3, 7, 10, mysteryIcon, 4, 8, 11];
export const selector = 'scatterMiniGame';

const features = {
  scatterPay,
  jackpots: jackpots(usualTiers, { fallsByLuck: false }),
  bottomSplash,
  repeatWinPanel,
  jackpotTeaser,
  freeSpins: freeSpins({ count: 5, chosenIn: selector }),
  selector: machineGame({ name: selector, asPrize: true, load: () => import('./selector.ts') }),
  jackpotPick: jackpotPick({ asPrize: true, afterGame: jackpotTeaser.reset }),
  coinGrab: coinGrab({ icon: coin, asPrize: true, field: 1, start: false, jackpots: usualTiers, specials: ['Gatherer', 'Doubler'] }),
  megaWin: megaWin(),
};

/** Scatters open a temple. Behind its doors are free spins in which idols pay, a coin grab on a board of its own, and a game for the jackpots. */
export const m625 = machine(625, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 4, paysNothing: true },
  ],
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  // In free spins, more of what pays at once runs past than really comes.
  stripsOnAnswer: [
    mystery({
      when: ({ next }) => next === 'freeSpin',
      strips: [0, 1, 2, 3, 4].map((reel) => [...passing.slice(reel * 2), ...passing.slice(0, reel * 2)]),
      icon: mysteryIcon,
      into: [
        [50, greenScatter],
        [70, goldScatter],
        [100, 6],
      ],
    }),
  ],
  features,
  flow: flowOf(features),
});

export const m678 = machine(678, m625);
export const m697 = machine(697, m625);
