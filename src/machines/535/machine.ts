import { inFreeSpin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { frames } from './frames.ts';
import { freeSpinsStartPopup, prizePoolOf, sands } from './sands.ts';

const modes = { regular: 0, superFreeSpins: 1 } as const;

/** Free spins begin with a heap of coins, and every hourglass in them brings it once more. */
export const m535 = machine(535, {
  holdsWin: inFreeSpin, // the balance rests until the sand has run through
  panel: { welcome: 'machine_lines_and_feature' },
  features: {
    sands,
    frames,
    freeSpins: freeSpins({
      count: 8,
      modes: Object.values(modes),
      modeByScatters: true,
      start: freeSpinsStartPopup,
      startAmount: { node: 'repeat_win', caption: 'machine_repeat_win', of: prizePoolOf },
    }),
    megaWin: megaWin(),
  },
});
