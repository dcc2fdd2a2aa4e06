import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';

/** Wilds freeze where they land in free spins, and stay until these end. */
export const m405 = machine(405, {
  features: {
    stickyWilds: stickyWilds({}),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});

export const m416 = machine(416, m405);
