import { iconsOf } from '../../machine/machine.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { m510 } from './machine.ts';
import { wildIconReplacement } from './orchard.ts';

const respins = 2;
const { scatter } = iconsOf(m510);
const full = kept('baskets', () => ({ reels: [] as number[] }));

/** Scatters that nobody can count in a respin give way to a plain symbol, and one basket alone fills no reel. */
const tidy: Deal = (spin) => {
  const lowest = spin.rulebook.paying.at(-1)!;
  if (spin.kind === 'respin') for (const cell of spin.find(scatter)) spin.change(cell, lowest);
};

export const serverRules: ServerRules = {
  features: {
    wildCovers: {
      icons: { [wildIconReplacement]: 0.008 },
      always: (spin) => {
        const { kind, grid, state } = spin;
        if (kind === 'bonus') return;
        const stay = full(spin);
        if (kind !== 'respin') stay.reels = [];
        tidy(spin);
        const basketIn = (lines: readonly number[]) => lines.includes(wildIconReplacement) && !lines.includes(scatter);
        const fresh = grid.flatMap((lines, reel) => (basketIn(lines) && !stay.reels.includes(reel) ? reel : []));
        stay.reels.push(...fresh);
        grid.forEach((lines, reel) => {
          if (stay.reels.includes(reel)) lines.fill(wildIconReplacement);
          else lines.forEach((icon, line) => icon === wildIconReplacement && (lines[line] = spin.rulebook.paying.at(-1)!));
        });
        if (kind !== 'respin' && fresh.length > 0) state.respins = { left: respins, total: respins, route: 'reSpin' };
      },
      deals: { wildCovers: ({ grid }) => void (grid[2]![1] = wildIconReplacement) },
    },
  },
};
