import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { paidJackpots } from './jackpot-wins.ts';

export const serverRules: ServerRules = {
  features: {
    jackpotWins: {
      tell: ({ jackpots, own }) => {
        if (!jackpots.length) return;
        own['jackpotWins'] = Object.fromEntries(jackpots.map(({ tier, win }) => [`${paidJackpots}_${tier}`, win]));
        own['personalJackpot'] = undefined; // told in one place only
      },
    },
  },
};
