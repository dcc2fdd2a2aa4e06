import { coinsByIcon } from '../../machine/kit/coins.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { fullStackNudging } from '../../machine/kit/full-stack-nudging.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { stickyChips } from '../../machine/kit/sticky-chips.ts';
import { nudgingWilds } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { flame, watch, wildsAdded } from './turret.ts';

const coin = 12;

/** A dragon breathes fire into whole reels. Coins stay on its wall, and each one sets its neighbours ringing. */
export const m487 = machine(487, {
  names: { stack: 'nudging_item_2' },
  converters: [coinsByIcon({ coins: [coin], jackpots: {} })],
  features: {
    wildsAdded,
    nudgingWilds: nudgingWilds({ icon: flame, othersAtOnce: true, reels: [1, 2, 3, 4] }),
    fullStackNudging: fullStackNudging([{ iconIndex: flame, reelIndexes: [1, 2, 3, 4] }], { withLines: true }),
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    coinGrab: stickyChips({ icon: coin, jackpots: usualTiers }),
    watch,
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
