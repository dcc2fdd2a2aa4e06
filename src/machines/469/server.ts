import { coinsHeld } from '../../machine/kit/coin-grab.server.ts';
import { winJackpot } from '../../machine/kit/jackpots.server.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import type { ServerSpin } from '../../machine/server/server-spin.ts';
import { coin, coinsFor, tierNames } from './delayed-jackpot.ts';

/** The highest jackpot that the coins on the reels have reached, by its number. */
const reached = (spin: ServerSpin) => {
  const count = Object.keys(coinsHeld(spin)).length;
  return tierNames.findIndex((tier) => count >= coinsFor[tier]);
};

export const serverRules: ServerRules = {
  features: {
    delayedJackpot: {
      always: (spin) => {
        if (spin.kind !== 'respin') return;
        for (const cell of Object.keys(coinsHeld(spin))) spin.change(cell, coin, 'previousStickyIcons');
        const tier = tierNames[reached(spin)];
        if (tier && spin.state.respins.left === 0) winJackpot(spin, tier);
      },
      tell: (spin) => {
        const jackpot = spin.kind === 'respin' ? reached(spin) : -1;
        if (jackpot >= 0) spin.states.push({ featureType: 'DELAYED_PERSONAL_JACKPOT', featureId: 0, values: { JACKPOT_ID: jackpot } });
      },
    },
  },
};
