import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { type ServerSpin, totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { betFactors } from './free-spin-route.ts';

const factorOf = ({ state }: ServerSpin) => betFactors[state.freeSpins.mode] ?? 1;

export const serverRules: ServerRules = {
  features: {
    modeBets: {
      afterWins: (spin) => {
        if (spin.kind === 'freeSpin') spin.multiplyLines(() => factorOf(spin));
      },
      tell: (spin) => {
        const { freeSpins } = spin.state;
        if (freeSpins.total) spin.own['freeSpinMode'] = { modeId: freeSpins.mode, betValue: factorOf(spin) * totalBetOf(spin.state) };
      },
    },
  },
};
