import { meterOf } from '../../machine/kit/meter.server.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { passenger } from './taxis.ts';

export const serverRules: ServerRules = {
  features: {
    rank: {
      deals: {
        fullRank: (spin) => {
          meterOf('rank')(spin).level = 38;
          spin.grid[1]![0] = spin.grid[3]![2] = passenger;
        },
      },
    },
  },
};
