import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, jackpotsOf, jackpotWorth, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine, type Machine } from '../../machine/machine.ts';
import { weightedReels } from './fake-reels.ts';
import { potJackpots } from './pot-jackpots.ts';
import { potsMeter } from './pots-meter.ts';

/** A cauldron fills from spin to spin. When it boils over, herbs for four jackpots float in the soup. */
export const m654: Machine = machine(654, {
  strips: [weightedReels],
  stubs: () => import('./stubs.ts'),
  features: {
    potsMeter,
    potJackpots,
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    freeSpins: freeSpins({
      startAmount: {
        node: 'txt_grandPot',
        caption: 'machine_grand_pot',
        of: (spin) => jackpotWorth(spin, 'grand', jackpotsOf(m654), spin.baseBet) ?? 0,
      },
    }),
    megaWin: megaWin(),
  },
});
