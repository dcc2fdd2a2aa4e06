import { coinsHeld } from '../../machine/kit/coin-grab.stand-in.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { cloud, jackpotIcons } from './coin-icons.ts';
import { m518 } from './machine.ts';

const iconFor = (jackpot: string | undefined) => Number(Object.entries(jackpotIcons).find(([, tier]) => tier === jackpot)?.[0] ?? cloud);

export const serverRules: ServerRules = {
  icons: { [cloud]: shareFor(6, m518), ...Object.fromEntries(Object.keys(jackpotIcons).map((icon) => [icon, 0])) },
  features: {
    // Listed after the coin grab, which has laid its coins by now.
    thunderclouds: {
      always: (spin) => {
        if (spin.kind === 'bonus') return;
        for (const [cell, coin] of Object.entries(coinsHeld(spin))) {
          coin.icon = iconFor(coin.jackpot);
          spin.set(cell, coin.icon);
        }
        spin.values = spin.values.filter(({ type }) => type !== 'jackpot'); // their icons tell them
      },
    },
  },
};
