import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import { scattersOf } from '../../machine/machine.ts';
import { asIntegers } from '../../machine/stand-in/progressives.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { m462 } from './machine.ts';
import { spinsToWin } from './moonrise.ts';
import { moon } from './pack.ts';

export const serverRules: ServerRules = {
  features: {
    pack: {
      // A full sky has won the moonrise to which scatters would lead.
      always: (spin) => spin.state.bonus && spin.atMostTwo(...scattersOf(m462)),
      tell: asIntegers,
      deals: {
        fullMoon: (spin) => {
          meterOfBet('pack')(spin).level = 39;
          spin.put(moon, 1);
        },
      },
    },
    moonrise: {
      routes: {
        'miniGame/moonrise': (spin) => spin.winFreeSpins(spin.random.nextInRange(spinsToWin.least, spinsToWin.most + 1)),
      },
    },
  },
};
