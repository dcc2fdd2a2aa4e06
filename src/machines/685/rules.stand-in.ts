import { coinsHeld } from '../../machine/kit/coin-grab.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { closedLocker } from './strips.ts';

export const serverRules: ServerRules = {
  features: {
    lockers: {
      // Listed after the coin grab, whose respin has been played by now.
      always: (spin) => {
        if (spin.kind === 'respin') for (const cell of spin.cells) if (!(cell in coinsHeld(spin))) spin.set(cell, closedLocker);
      },
    },
  },
};
