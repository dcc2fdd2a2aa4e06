import { presents } from '../../bonus/games/presents/stand-in.ts';
import { travelOn } from '../../bonus/travel-map/rules.stand-in.ts';
import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { passenger } from './taxis.ts';

const travel = travelOn(presents);

export const serverRules: ServerRules = {
  features: {
    rank: {
      always: (spin) => {
        if (spin.kind !== 'bonus' && meterOfBet('rank')(spin).level === 40) travel(spin);
      },
      deals: {
        fullRank: (spin) => {
          meterOfBet('rank')(spin).level = 38;
          spin.grid[1]![0] = spin.grid[3]![2] = passenger;
        },
      },
    },
  },
};
