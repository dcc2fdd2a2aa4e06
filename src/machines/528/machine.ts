import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { sprinkled } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { fan, openFans, reelWithWideIconsIndex, replacement, wideFan } from './plumes.ts';

const wide = [reelWithWideIconsIndex, reelWithWideIconsIndex + 1];

/** Peacocks with open fans take two reels, and count as two. */
export const m528 = machine(528, {
  fields: [{ reels: 5, rows: 3, together: [wide] }],
  bigIcons: [wideFan],
  pictures: { [fan]: '528-1', [wideFan.complexIndex]: 'open-fan' },
  strips: [sprinkled(fan, 9, { reels: wide })],
  features: { openFans, freeSpins: freeSpins({ count: 10 }), replacement, megaWin: megaWin() },
});
