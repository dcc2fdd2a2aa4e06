import { bringCoins, coinsHeld } from '../../machine/kit/coin-grab.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { cashIcons, iconFor, major } from './cash-icons.ts';

export const serverRules: ServerRules = {
  features: {
    // Listed after the coin grab, which has laid its coins by now.
    scatterStop: {
      always: (spin) => {
        for (const [cell, coin] of Object.entries(coinsHeld(spin))) {
          coin.icon = coin.jackpot ? cashIcons.red : iconFor(coin.bets);
          if (spin.kind !== 'bonus') spin.set(cell, coin.icon);
        }
      },
      deals: {
        majorFuel: (spin) => {
          bringCoins(spin, { P_1_1: { bets: 100, jackpot: major }, P_3_0: { bets: 100, jackpot: major } });
          for (const cell of ['P_0_0', 'P_2_0', 'P_2_2', 'P_4_1']) spin.set(cell, cashIcons.green);
        },
      },
    },
  },
};
