import { keyOf } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';

const chance = 0.3;
const series = kept('tower', () => ({ icon: 0 }));

/** Whole reels of one symbol, if nothing lies there that counts by itself. */
function build(spin: ServerSpin, reels: readonly number[], leadIconId: number, multiplier: number): void {
  const { grid, rulebook } = spin;
  const free = reels.filter((reel) => grid[reel]!.every((icon) => rulebook.paying.includes(icon)));
  if (!free.length || free.length < reels.length) return;
  const positions = reels.flatMap((reel) => grid[reel]!.map((_, line) => keyOf({ reel, line })));
  for (const cell of positions) spin.set(cell, leadIconId);
  spin.own['superStacks'] = { leadIconId, multiplier, positions };
}

export const serverRules: ServerRules = {
  features: {
    // Named after the free spins, so that it knows whether this spin has won some.
    freeSpins: {
      always: (spin) => {
        const { kind, random, grid, rulebook } = spin;
        if (kind === 'spin' && spin.freeSpinsWon) {
          series(spin).icon = random.pick(rulebook.paying)!;
          const plain = [...grid.keys()].filter((reel) => grid[reel]!.every((icon) => rulebook.paying.includes(icon)));
          const reel = plain.at(-1);
          if (reel !== undefined) build(spin, [reel], series(spin).icon, 1);
        }
        if (kind === 'freeSpin' && random.chance(chance))
          build(spin, random.chance(0.5) ? [0, 1] : [0, 1, 2], series(spin).icon, 2 + random.next(2));
      },
    },
    towers: { deals: { superStack: (spin) => spin.rulebook.deals['freeSpins']!(spin) } },
  },
};
