import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { tractor, tractorRows } from './long-wild.ts';

const chance = { spin: 0.07, freeSpin: 0.25 };

/** It comes in from above or leaves below, if nothing lies there that counts by itself. */
function drive({ grid, random, rulebook }: ServerSpin): void {
  const lines = grid[1 + random.next(grid.length - 1)]!;
  const rows = random.nextInRange(1, tractorRows + 1);
  const first = random.chance(0.5) ? 0 : lines.length - rows;
  if (lines.slice(first, first + rows).every((icon) => rulebook.paying.includes(icon))) lines.fill(tractor, first, first + rows);
}

export const serverRules: ServerRules = {
  features: {
    tractor: {
      always: (spin) => {
        const { kind, deal, random } = spin;
        if ((kind === 'spin' || kind === 'freeSpin') && !deal && random.chance(chance[kind])) drive(spin);
      },
      deals: { longWild: ({ grid }) => [grid[1]!.fill(tractor), grid[2]!.fill(tractor, 0, 2)].forEach(() => {}) },
    },
  },
};
