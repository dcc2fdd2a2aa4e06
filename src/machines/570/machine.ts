import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { banner, fakeReels, moreKnights, nearIcons } from './fake-reels.ts';

/** Banners hang above the reels, and from the third spin on more knights ride past. */
export const m570 = machine(570, {
  pictures: { [banner]: '570-banner' },
  strips: [moreKnights],
  aboveResult: nearIcons({ 1: banner }),
  features: { fakeReels, freeSpins: freeSpins(), jackpots: jackpots(), megaWin: megaWin() },
});
