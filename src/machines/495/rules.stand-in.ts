import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { summit, wild } from './teaser.ts';

export const serverRules: ServerRules = {
  features: {
    teaser: {
      // Only where goats have leapt.
      luck: {
        goatsOnSummit: (spin) => {
          const [first, last] = [spin.grid[1]!, spin.grid.at(-1)!];
          first[spin.random.next(first.length)] = wild;
          last[spin.random.next(last.length)] = wild;
          spin.give({ bonus: summit });
        },
      },
    },
  },
};
