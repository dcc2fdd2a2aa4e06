import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

/** Ducks among the reeds, and nothing to learn. */
export const m486 = machine(486, {
  features: { freeSpins: freeSpins({ count: 10 }), megaWin: megaWin() },
});

/** The same pond at dusk, a little further away on the screens of tablets. */
export const m708 = machine(708, m486, {
  screenScale: { RATIO_4X_3: { bonus: 1, landscape: 0.9, wide: 0.86 } },
});
