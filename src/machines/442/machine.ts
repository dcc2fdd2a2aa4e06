import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mysteryStacks } from '../../machine/kit/mystery-icons.ts';
import { wildReels } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { kites } from './kites.ts';
import { collections, tiers } from './ribbons.ts';
import { wind } from './wind.ts';

/** What the mystery icon becomes, by weight. */
const MYSTERY_SYMBOLS_REPLACE_BASE_PROBABILITIES = { 2: 1, 3: 2, 4: 3, 5: 4, 6: 5, 7: 8, 8: 8, 9: 10, 10: 12, 11: 12 };
const MYSTERY_SYMBOLS_REPLACE_FS_PROBABILITIES = { 2: 4, 3: 5, 4: 6, 5: 6, 6: 6, 7: 3, 8: 3 };

export const gustScene = 'slot/hyperSpin/gust.object';

/** Kites want wind and ribbons: the wind brings them down to the player, and a full set of ribbons is a jackpot. */
export const m442 = machine(442, {
  anticipation: [{ icons: [1], needs: 3, anticipatorId: 0 }],
  anticipators: { 0: { behind: gustScene } },
  features: {
    mysteryStacks: mysteryStacks({
      icon: 12,
      into: MYSTERY_SYMBOLS_REPLACE_BASE_PROBABILITIES,
      intoInFreeSpins: () => MYSTERY_SYMBOLS_REPLACE_FS_PROBABILITIES,
    }),
    wind,
    ribbons: collections,
    jackpots: jackpots(tiers, { fallsByLuck: false }),
    kites,
    wildReels: wildReels({ icon: 0, othersAtOnce: true }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
