import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

/** Nothing but snakes, lizards and free spins among the ruins. */
export const m527 = machine(527, {
  screenScale: { RATIO_4X_3: { landscape: 0.825, topPadding: 0.99, leftPadding: 1.005 } },
  features: { freeSpins: freeSpins({ count: 10 }), megaWin: megaWin() },
});
