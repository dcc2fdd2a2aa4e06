import { scattersOf } from '../../machine/machine.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { m423 } from './machine.ts';
import { long } from './modes.ts';

const more = 4;

export const serverRules: ServerRules = {
  features: {
    moreScatters: {
      always: (spin) => {
        if (spin.kind !== 'spin' || spin.gathered(scattersOf(m423), more).length === 0) return;
        spin.winFreeSpins(4, long);
      },
      deals: { moreScatters: (spin) => spin.put(scattersOf(m423)[0]!, more) },
    },
  },
};
