import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { hero } from './tall-symbols.ts';

/** From this row of the reel down. */
const grow = (spin: ServerSpin, reel: number, from: number) => spin.grid[reel]!.fill(hero, from);

export const serverRules: ServerRules = {
  icons: { 13: 0.006 }, // chicks are rarer than the other scatters
  features: {
    tallSymbols: {
      always: (spin) => {
        if (spin.deal || !spin.turnsReels) return;
        if (spin.random.chance(0.16)) grow(spin, spin.random.next(spin.grid.length), spin.random.next(2));
      },
      deals: { tallSymbols: (spin) => [0, 1, 0].forEach((from, reel) => grow(spin, reel, from)) },
    },
  },
};
