import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import { drawsNumbers } from '../../machine/kit/numbers-drawing.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { bead, m437 } from './machine.ts';

export const serverRules: ServerRules = {
  features: {
    abacus: {
      deals: {
        fullAbacus: (spin) => {
          meterOfBet('abacus')(spin).level = 29;
          spin.grid[2]![1] = bead;
        },
      },
    },
    dice: drawsNumbers(m437),
  },
};
