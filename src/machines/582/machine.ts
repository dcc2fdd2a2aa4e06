import { buy } from '../../machine/kit/buy.ts';
import { cashIcons as cash } from '../../machine/kit/cash-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { sprinkled } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { chalet, shutters } from './chalet.ts';
import { cashIcons, isMarkable, keepClosed } from './windows.ts';

const [bell, goldenBell] = cashIcons;

/** A chalet whose guests lean out of their windows. Each bell that rings sends one of them to bed. */
export const m582 = machine(
  582,
  {
    pictures: { [goldenBell]: '582-cowbell-gold' },
    converters: [keepClosed],
    strips: [sprinkled(bell, 9), sprinkled(goldenBell, 31)],
    isMarkable,
    savesEffectsUpright: true,
    features: {
      chalet,
      bells: cash({ icon: [bell, goldenBell], values: [0.5, 1, 2, 3, 5, 10, 25], payback: 0.3 }),
      shutters,
      freeSpins: freeSpins({ count: 8, useStaticForLowPerformanceDevice: true }),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 7.6, deal: 'freeSpins' }),
);
