import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { popping } from './popping.ts';

const popper = 19;
/** By the modes that the balloons bring: few free spins that pay much, or many that pay less. */
const multipliers = [1, 10, 6, 4, 2];

/** Corn lies about everywhere. Seven cobs on the reels are enough to set them all off. */
export const m467 = machine(467, {
  pictures: { [popper]: 'popper' },
  features: {
    popping,
    balloons: externalBonus({ type: 'PastelBalloons', icon: popper }),
    freeSpins: freeSpins({
      count: 9,
      modes: [...multipliers.keys()],
      multiplier: (mode) => multipliers[mode] ?? 1,
      start: (mode) => mode === 0 && 'slot/popups/freespins/start@.object', // the balloon has told the others
    }),
    megaWin: megaWin(),
  },
});
