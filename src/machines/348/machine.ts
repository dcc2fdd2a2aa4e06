import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { clockwork, gear, scatter } from './clockwork.ts';

/** A bench full of clocks, no two of which agree. */
export const m348 = machine(348, {
  icons: { wild: 0, scatter },
  anticipation: [scatter, gear].map((icon) => ({ icons: [icon], needs: 3 })),
  features: { wild: twinkle({ icons: [0] }), clockwork, freeSpins: freeSpins({ count: 12 }), megaWin: megaWin() },
});
