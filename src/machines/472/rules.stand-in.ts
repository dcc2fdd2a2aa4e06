import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { planet } from './machine.ts';
import { twinField, withTwins } from './twin-reels.ts';

/** What the reels of the free spins have turned up by themselves: so much is told, though the copies win. */
const ownReels = new WeakMap<object, number[][]>();

export const serverRules: ServerRules = {
  features: {
    twinReels: {
      always: (spin) => {
        if (!spin.playing.includes(twinField)) return;
        const { paying } = spin.rulebook;
        for (const cell of spin.find(planet)) spin.set(cell, spin.random.pick(paying)!); // they stay away from free spins
        const own = spin.fields[twinField]!;
        ownReels.set(spin, own);
        spin.fields[twinField] = withTwins(own).map((lines) => [...lines]);
      },
      afterWins: (spin) => {
        const own = ownReels.get(spin);
        if (own) spin.fields[twinField] = own;
      },
    },
  },
};
