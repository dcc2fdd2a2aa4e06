import { turnIntoExtras } from '../../machine/kit/coin-grab.stand-in.ts';
import { iconsOf } from '../../machine/machine.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { m638 } from './machine.ts';
import { goldenDoll } from './upgraded-scatters.ts';

const { scatter } = iconsOf(m638);

export const serverRules: ServerRules = {
  features: {
    upgradedScatters: {
      // Listed after the coin grab, which has begun by now, and before the free spins, which then find no scatters.
      always: (spin) => {
        if (spin.kind !== 'respin' && spin.state.respins.left > 0) turnIntoExtras(spin, spin.find(scatter), 'goldenDoll', goldenDoll);
      },
      deals: {
        upgradedScatters: (spin) => {
          for (const cell of ['P_0_0', 'P_4_2']) spin.set(cell, scatter);
          for (const cell of ['P_1_0', 'P_1_2', 'P_2_1', 'P_3_0', 'P_3_2', 'P_4_0']) spin.set(cell, 12);
        },
      },
    },
  },
};
