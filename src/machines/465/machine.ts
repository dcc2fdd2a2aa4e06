import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { choice, mission, modes, popupTexts, runningPigs, settings, truffles } from './missions.ts';

/** Truffles fly into the basket on every spin. In free spins pigs are to be found, so many for a prize. */
export const m465 = machine(465, {
  pictures: { [settings.icon]: 'pig' },
  features: {
    truffles,
    herds: choice,
    runningPigs,
    pigs: mission,
    freeSpins: freeSpins({ chosenIn: 'missions', count: 3, modes, startTexts: popupTexts }),
    megaWin: megaWin(),
  },
});
