import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { passenger, rank } from './taxis.ts';

/** Taxis pick up the passengers on the reels and take them to the rank. */
export const m444 = machine(444, {
  pictures: { [passenger]: 'passenger' },
  features: { rank, freeSpins: freeSpins(), megaWin: megaWin() },
});
