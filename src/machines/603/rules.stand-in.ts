import { cellsForWilds } from '../../machine/kit/wilds.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { coin, wild } from './jackpot-coins.ts';

/** In free spins he has to pay more often: two coins and somebody to watch. */
const paysInFreeSpins = 0.4;

export const serverRules: ServerRules = {
  features: {
    jackpotCoins: {
      always: (spin) => {
        if (spin.kind !== 'freeSpin' || !spin.random.chance(paysInFreeSpins)) return;
        const plain = cellsForWilds(spin);
        spin.random.sample(plain, 3).forEach((cell, i) => spin.set(cell, i ? coin : wild));
      },
    },
    debts: {
      tell: (spin) => {
        const jackpots = spin.values.flatMap(({ type, position, value }) =>
          type === 'jackpot' ? [[position, String(value).toUpperCase()]] : [],
        );
        if (jackpots.length) spin.own['jpCoinPerPosition'] = Object.fromEntries(jackpots) as Record<string, string>;
      },
    },
  },
};
