import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { randomWilds } from '../../machine/kit/wilds.ts';
import { machine } from '../../machine/machine.ts';
import { piglets } from './piglets.ts';

/** Of free spins to which a piglet has brought wilds. */
export const [plainMode, wildMode] = [0, 1];

/** Every scatter is a piglet with a coin for the chest. Some wear a hat that makes the free spins better. */
export const m562 = machine(562, {
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    freeSpins: freeSpins({ modes: [plainMode, wildMode], seriesMultipliers: [2] }),
    piglets,
    muddyWilds: randomWilds([0, 0], [2, 3]),
    megaWin: megaWin(),
  },
});
