import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { winWithoutJackpots } from '../../machine/steps/win-lines.ts';
import { crossing, customWin, isLastRespin, maxRespinsCount, totalAfterRespins } from './respins.ts';
import { rowJackpots } from './row-jackpots.ts';

const coin = 12;

/** Six coins bring the player over to the island: whole rows of coins win its jackpots. */
export const m550 = machine(550, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 4, paysNothing: true },
  ],
  panel: { total: (spin) => (isLastRespin(spin) ? undefined : spin.total) },
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    crossing,
    rowJackpots,
    coinGrab: coinGrab({ icon: coin, field: 1, tries: maxRespinsCount, counter: 'number' }),
    totalAfterRespins,
    freeSpins: freeSpins(),
    megaWin: megaWin(undefined, (spin) => {
      const { isEnabled, winAmount } = customWin(spin);
      if (isLastRespin(spin)) return isEnabled ? winAmount : 0;
      return winWithoutJackpots(spin);
    }),
  },
});
