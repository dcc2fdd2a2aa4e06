import { buy } from '../../machine/kit/buy.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { wheel } from '../../machine/kit/wheel.ts';
import { machine } from '../../machine/machine.ts';
import { betModeSelector, ticket, winbox } from './ponies.ts';
import { maxSpinBonusMode } from './win-box.ts';

/** A merry-go-round whose golden frame catches ponies, and a wheel beside it. */
export const m575 = machine(
  575,
  {
    pictures: { [ticket]: 'ticket' },
    features: {
      betModeSelector,
      winbox, // celebrates the jackpots of its ponies, so that the next one leaves them out
      jackpots: jackpots(usualTiers, { fallsByLuck: false, ids: { grand: 1, major: 2, minor: 3, mini: 4 } }),
      wheelBonus: wheel({
        name: 'scatterMiniGame',
        icon: ticket,
        sectors: [
          3,
          { freeSpins: 6 },
          8,
          { jackpot: 'mini' },
          5,
          { freeSpins: 10, mode: maxSpinBonusMode },
          12,
          { jackpot: 'minor' },
          4,
          { jackpot: 'major' },
          20,
          { jackpot: 'grand' },
        ],
      }),
      freeSpins: freeSpins({ count: 8, modes: [0, maxSpinBonusMode] }),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 11, deal: 'freeSpins' }),
);
