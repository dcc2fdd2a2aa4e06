import { lockedByBet } from '../../machine/kit/bet-lock.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { wildReels } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { howl, moonrise, scatter } from './moonrise.ts';
import { pack } from './pack.ts';

/** Moons fill the night until the whole pack howls. Each free spin has a wild reel, but never the first one. */
export const m462 = machine(462, {
  icons: { scatter },
  features: {
    pack: lockedByBet(pack, { segment: 'PROGRESSIVE_FEATURE_462', over: 'meter_pack' }),
    howl,
    moonrise,
    wildReels: wildReels({ neverOn: [0] }),
    freeSpins: freeSpins({ chosenIn: 'moonrise', count: 4 }),
    megaWin: megaWin(),
  },
});
