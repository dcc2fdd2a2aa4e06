import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { betFactors, freeSpinRoute, modeRoute } from './free-spin-route.ts';
import { modeBets } from './mode-bets.ts';

/** The more doughnuts start the free spins, the higher the bet at which they are played. */
export const m522 = machine(522, {
  converters: [freeSpinRoute],
  freeSpinModes: Object.fromEntries(betFactors.map((_, mode) => [modeRoute + mode, mode])),
  features: {
    freeSpins: freeSpins({
      count: 8,
      modes: [...betFactors.keys()],
      modeByScatters: true,
      startAmount: { node: 'txt_bet', caption: 'machine_at_bet', of: ({ bet }) => bet },
    }),
    modeBets,
    megaWin: megaWin(),
  },
});
