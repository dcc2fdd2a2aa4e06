import { meterOf } from '../../machine/kit/meter.server.ts';
import type { DrawnNumber } from '../../machine/kit/numbers-drawing.ts';
import { iconsOf } from '../../machine/machine.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { bead, m437 } from './machine.ts';

export const serverRules: ServerRules = {
  features: {
    abacus: {
      deals: {
        fullAbacus: (spin) => {
          meterOf('abacus')(spin).level = 29;
          spin.grid[2]![1] = bead;
        },
      },
    },
    dice: {
      always: (spin) => {
        const numbers = spin
          .gathered(iconsOf(m437).scatter, 3)
          .map((positionOnReels): DrawnNumber => ({ positionOnReels, freeSpinsAmount: 1 + spin.random.next(6) }));
        spin.own['drawnNumbers'] = numbers;
        for (const { freeSpinsAmount } of numbers) spin.winFreeSpins(freeSpinsAmount);
      },
    },
  },
};
