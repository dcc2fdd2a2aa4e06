import { keyOf } from '../../machine/answer.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { fan, peacock, reelWithWideIconsIndex as first } from './plumes.ts';

/** For each row. */
const chance = { spin: 0.05, freeSpin: 0.25 };
const promised = new WeakSet<ServerSpin>();

export const serverRules: ServerRules = {
  features: {
    openFans: {
      always: (spin) => {
        const { kind, grid, random, deal } = spin;
        if (kind !== 'spin' && kind !== 'freeSpin') return;
        grid[first]!.forEach((_, line) => {
          const both = [first, first + 1].map((reel) => keyOf({ reel, line }));
          const isDue = promised.has(spin) ? line > 0 : !deal && random.chance(chance[kind]);
          if (!isDue || !both.every((cell) => isPlain(spin, cell))) return;
          for (const cell of both) {
            spin.set(cell, fan);
            spin.change(cell, peacock);
          }
        });
      },
      deals: {
        openFans: (spin) => {
          promised.add(spin);
          spin.grid[2]!.fill(peacock);
        },
      },
    },
  },
};
