import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { clash, hero, monsters } from './clash.ts';
import { coin, toll, totalWithoutCoins } from './toll.ts';

const [river, bridge, mountain] = monsters;

/** Goats run into the trolls that guard the bridge, and coins pay the toll. */
export const m434 = machine(434, {
  fields: [{ reels: 5, rows: 3 }],
  lines: 'ways',
  pictures: { [river]: 'river-troll', [bridge]: 'bridge-troll', [mountain]: 'mountain-troll', [hero]: 'goat', [coin]: 'toll' },
  panel: { welcome: 'machine_ways_to_win', total: totalWithoutCoins },
  features: { toll, clash, freeSpins: freeSpins(), megaWin: megaWin() },
});
