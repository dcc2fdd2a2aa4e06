import { countdownWheel } from '../../bonus/games/wheels/stand-in.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import { asIntegers } from '../../machine/stand-in/progressives.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { fullStamina, glove, staminaId, strengthId, strengthNeeded } from './rounds.ts';

const corner = keptForBet('corner', () => ({ strength: 0, stamina: fullStamina }));
const spinsForKnockout = 6;

export const serverRules: ServerRules = {
  bonusGames: [countdownWheel],
  features: {
    rounds: {
      icons: { [glove]: 0.03 },
      always: (spin) => {
        const mine = corner(spin);
        if (mine.strength === strengthNeeded) mine.strength = 0;
        if (mine.stamina === 0) mine.stamina = fullStamina;
        if (spin.kind !== 'spin') return;
        mine.strength = Math.min(mine.strength + spin.find(glove).length, strengthNeeded);
        if (mine.strength === strengthNeeded) spin.give({ bonus: 'bout' });
      },
      afterWins: (spin) => {
        const mine = corner(spin);
        if (spin.kind !== 'spin' || spin.won === 0) return;
        mine.stamina--;
        if (mine.stamina === 0) spin.winFreeSpins(spinsForKnockout);
      },
      tell: (spin) => {
        const { strength, stamina } = corner(spin);
        spin.progressive(strengthId, { PROGRESS: strength, PROGRESS_SIZE: strengthNeeded });
        spin.progressive(staminaId, { PROGRESS: stamina, PROGRESS_SIZE: fullStamina });
        asIntegers(spin);
        corner.tell(spin, (mine) => ({ levels: { [strengthId]: mine.strength, [staminaId]: mine.stamina } }));
      },
      deals: {
        fullStrength: (spin) => {
          corner(spin).strength = strengthNeeded - 1;
          spin.grid[2]![1] = glove;
        },
        knockout: (spin) => {
          corner(spin).stamina = 1;
          spin.pay(1);
        },
      },
    },
  },
};
