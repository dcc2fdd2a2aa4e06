import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { scatterIconTail, tail } from './scatter-icon-tail.ts';
import { modes, presets } from './sticky-presets.ts';

const scatter = 1;

/** In free spins some cells stay wild: one for three scatters, two for four, three for five. */
export const m572 = machine(572, {
  features: {
    presets,
    freeSpins: freeSpins({ modes, modeByScatters: true }),
    megaWin: megaWin(),
    scatterIconTail: scatterIconTail({ icons: [scatter], path: tail }),
  },
});
