import { type Coins, bringCoins, coinsHeld } from '../../machine/kit/coin-grab.server.ts';
import { kept } from '../../machine/server/kept.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { cashIcons, iconFor, major } from './cash-icons.ts';

const before = kept('fuel before', () => ({ coins: {} as Coins, last: {} as Coins }));

const told = (coins: Coins) =>
  Object.entries(coins).map(([position, { bets, jackpot }]) => ({ position, winValue: jackpot ?? String(bets) }));

export const serverRules: ServerRules = {
  features: {
    // Listed after the coin grab, which has laid its coins by now.
    scatterStop: {
      always: (spin) => {
        const mine = before(spin);
        mine.last = mine.coins;
        const coins = coinsHeld(spin);
        for (const [cell, coin] of Object.entries(coins)) {
          coin.icon = coin.jackpot ? cashIcons.red : iconFor(coin.bets);
          if (spin.kind !== 'bonus') spin.set(cell, coin.icon);
        }
        mine.coins = { ...coins };
      },
      tell: (spin) => {
        const { coins, last } = before(spin);
        spin.own['stickyIconsInfo'] = { currentCoinGrabIconsInfo: told(coins), previousCoinGrabIconsInfo: told(last) };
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
