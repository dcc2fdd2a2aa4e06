import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { popping } from './popping.ts';

/** Corn lies about everywhere. Seven cobs on the reels are enough to set them all off. */
export const m467 = machine(467, {
  features: { popping, freeSpins: freeSpins({ count: 9 }), megaWin: megaWin() },
});
