import { iconsOf } from '../../machine/machine.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { nextRoute, type ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { bottle, m564 } from './machine.ts';
import { count, needed } from './silk-respins.ts';

const { wild, scatter } = iconsOf(m564);

/** Respins set nothing off. */
function clear(spin: ServerSpin): void {
  for (const cell of spin.find(scatter, bottle)) spin.setAny(cell);
}

export const serverRules: ServerRules = {
  features: {
    freeSpinsRecovery: {
      tell: ({ kind, own, state }) => {
        if (kind === 'freeSpin' && nextRoute(state) === 'spin') own['restoreData'] = { freeSpinSession: { winAmount: state.series } };
      },
    },
    silkRespins: {
      always: (spin) => {
        const { kind, state } = spin;
        if (kind === 'respin') clear(spin);
        else if (kind === 'spin' && nextRoute(state) === 'spin' && spin.gathered(wild, needed).length)
          state.respins = { left: count, total: count, route: 'reSpin' };
      },
      deals: { silkRespins: (spin) => ['P_1_1', 'P_3_0'].forEach((cell) => spin.set(cell, wild)) },
    },
  },
};
