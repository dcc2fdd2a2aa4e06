import { fillsMap } from '../../bonus/progress-map/fills-map.server.ts';
import { meterOf } from '../../machine/kit/meter.server.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

export const serverRules: ServerRules = {
  features: {
    path: {
      deals: {
        step: fillsMap('PATH_MAP'),
        fullMeter: (spin) => {
          meterOf('path')(spin).level = 24;
          spin.rulebook.deals['path']!(spin);
        },
      },
    },
  },
};
