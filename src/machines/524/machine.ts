import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { harp, strings } from './strings.ts';

/** Wild harps turn other symbols wild, and what those win comes on top. */
export const m524 = machine(524, {
  screenScale: {
    RATIO_4X_3: {
      landscape: 0.9,
      portrait: 0.815,
      bonus: 0.8333333,
      wide: 0.85,
      fourReels: 0.9,
      eightReels: 0.95,
      tenReels: 0.955,
      topPadding: 0.9,
      leftPadding: 1.04,
    },
  },
  features: { harp, strings, freeSpins: freeSpins({ count: 8 }), megaWin: megaWin() },
});
