import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { wheel } from '../../machine/kit/wheel.ts';
import { machine } from '../../machine/machine.ts';
import { compassRose, ofScatters, ofWheel } from './compass-rose.ts';
import { fortune } from './fortune.ts';

export const freeSpinsWinPopupPath = 'slot/popups/freespins/win@.object';
export const freeSpinsWinBonusWheelPopupPath = 'slot/popups/freespins/winBonusWheel@.object';
const wheelBonusFsModes: ReadonlySet<number> = new Set([ofWheel]);

const inOnePlace = { at: { reel: 0, line: 0 } };

/** A needle that reels follow, and a wheel whose free spins pay more than those of the scatters. */
export const m516 = machine(516, {
  fields: [
    { reels: 5, rows: 3, during: 'spin', ...inOnePlace },
    { reels: 5, rows: 4, during: 'freeSpin', lines: 40, ...inOnePlace },
  ],
  features: {
    fortune,
    wheel: wheel({
      icon: 12,
      sectors: [6, 9, 5, 12, 6, 15].flatMap((freeSpins, i) => [{ freeSpins, mode: ofWheel }, { bets: [8, 3, 12, 5, 20, 4][i]! }]),
    }),
    freeSpins: freeSpins({
      count: 8,
      modes: [ofScatters, ofWheel],
      win: (mode) => (wheelBonusFsModes.has(mode) ? freeSpinsWinBonusWheelPopupPath : freeSpinsWinPopupPath),
    }),
    compassRose, // after the free spins have begun
    megaWin: megaWin(),
  },
});
