import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotIndication } from '../../machine/kit/jackpot-indication.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { roamingWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';
import { jackpotTiers, mine } from './mine.ts';
import { multiplierIcons } from './multiplier-icons.ts';

/** Two of them stand side by side, and on a tall screen one above the other. */
const field = { reels: 5, rows: 4, during: 'always', lines: 20, shape: [0.66, 1.04], uprightShape: [0.9, 1.12] } as const;
/** Wagons with a load that multiplies all lines through them. */
const wildMultipliersMap = { 13: 2, 14: 3 };

/** Two galleries of a mine. In free spins wagons roll through them, and three nuggets lead down to a board of stones. */
export const m503 = machine(503, {
  fields: [field, field],
  pictures: { 13: '503-ruby-cart', 14: '503-diamond-cart' },
  features: {
    movingWilds: roamingWilds({ icons: [], multipliers: wildMultipliersMap, count: 2 }),
    multiplierIcons,
    jackpotIndication: jackpotIndication(),
    jackpots: jackpots(jackpotTiers),
    mine,
    freeSpins: freeSpins({ count: 8, modes: [0, 1], modeByScatters: true }),
    megaWin: megaWin(),
  },
});
