import { freeSpins, lastWin } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { par } from '../../runtime/steps.ts';
import { serenade } from './serenade.ts';

const series = freeSpins({ count: 10, start: false, retrigger: false });

/** An evening below a balcony. */
export const m305 = machine(305, {
  sounds: { welcome: '305/overture', free_spins_won: false, reels_free_spin: '305/song' },
  features: {
    lastWin,
    serenade,
    freeSpins: { ...series, freeSpinsBegin: [series.scatters, par(series.background, series.showCounter)] },
    megaWin: megaWin(),
  },
});
