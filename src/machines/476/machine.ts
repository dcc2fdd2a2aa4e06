import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

/** Regular spins ride on the lower deck, free spins on the upper one, where there is more to see. */
export const m476 = machine(476, {
  fields: [
    { reels: 5, rows: 3, during: 'spin' },
    { reels: 5, rows: 4, during: 'freeSpin', lines: 40 },
  ],
  features: { upperDeck: {}, freeSpins: freeSpins({ count: 10 }), megaWin: megaWin() },
});
