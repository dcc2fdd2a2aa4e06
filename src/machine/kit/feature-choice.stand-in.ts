import { buyFreeSpinsRoute } from '../answer.ts';
import { takeBought } from '../stand-in/feature-sales.ts';
import type { Rules } from '../stand-in/rules.ts';
import type { Options } from './feature-choice.ts';

/** The series has been paid for, and brings its own bet. */
export const featureChoice = (_: Options): Rules => ({
  routes: {
    [buyFreeSpinsRoute]: (spin) => {
      const { bet, freeSpins = 0, mode, multiplier = 1 } = takeBought(spin.player, spin.edition);
      const { state } = spin;
      delete state.bonus;
      Object.assign(state, {
        bet: Math.round(bet / state.anteFactor),
        series: 0,
        freeSpins: { left: 0, total: 0, mode, initialWin: 0, multiplier },
      });
      spin.winFreeSpins(freeSpins, mode);
    },
  },
});
