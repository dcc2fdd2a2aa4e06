import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { roamingWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';

const [lollipop, double, triple] = [0, 12, 13];
const sweets = [8, 9, 10, 11];

/** In free spins three wild lollipops stay on the reels and hop on with every spin. Some of them multiply. */
export const m490 = machine(490, {
  pictures: { [double]: 'lime-wild', [triple]: 'blue-wild' },
  features: {
    roamingWilds: roamingWilds({
      count: 3,
      multipliers: { [double]: 2, [triple]: 3 },
      beneath: { [lollipop]: sweets, [double]: sweets, [triple]: sweets },
      startSound: 'lollipops_hop',
      stopSound: 'lollipops_land',
    }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
  sounds: { lollipops_hop: 'spin', lollipops_land: 'reel-stop-4' },
});
