import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { clash, hero, monsters } from './clash.ts';
import { coin, toll, totalWithoutCoins } from './toll.ts';

const [river, bridge, mountain] = monsters;
const herald = 19;
/** By the modes that the banners bring: few free spins that pay much, or many that pay less. */
const multipliers = [1, 10, 6, 4, 2];

/** Goats run into the trolls that guard the bridge, and coins pay the toll. */
export const m434 = machine(434, {
  fields: [{ reels: 5, rows: 3 }],
  lines: 'ways',
  pictures: {
    [river]: 'river-troll',
    [bridge]: 'bridge-troll',
    [mountain]: 'mountain-troll',
    [hero]: 'goat',
    [coin]: 'toll',
    [herald]: 'herald',
  },
  panel: { welcome: 'machine_ways_to_win', total: totalWithoutCoins },
  features: {
    toll,
    clash,
    banners: externalBonus({ type: 'CoronationBanners', icon: herald }),
    freeSpins: freeSpins({ modes: [...multipliers.keys()], multiplier: (mode) => multipliers[mode] ?? 1 }),
    megaWin: megaWin(),
  },
});
