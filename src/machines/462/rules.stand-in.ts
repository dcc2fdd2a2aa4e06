import { meterOf } from '../../machine/kit/meter.stand-in.ts';
import { asIntegers } from '../../machine/stand-in/progressives.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { spinsToWin } from './moonrise.ts';
import { moon } from './pack.ts';

export const serverRules: ServerRules = {
  features: {
    pack: {
      tell: asIntegers,
      deals: {
        fullMoon: (spin) => {
          meterOf('pack')(spin).level = 39;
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
