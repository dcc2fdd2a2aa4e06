import { fillsMap } from '../../bonus/progress-map/fills-map.stand-in.ts';
import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = {
  features: {
    path: {
      deals: {
        step: fillsMap('PATH_MAP'),
        fullMeter: (spin) => {
          meterOfBet('path')(spin).level = 24;
          spin.rulebook.deals['path']!(spin);
        },
      },
    },
  },
};
