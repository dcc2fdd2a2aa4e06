import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { banners, name, options } from './banners.ts';

/** A night above the town. */
export const m351 = machine(351, {
  features: {
    freeSpins: freeSpins({
      count: 3,
      chosenIn: name,
      modes: [...options.keys()],
      multiplier: (mode) => options[mode]!.multiplier,
      start: false, // the banners have told it
    }),
    banners,
    megaWin: megaWin(),
  },
});
