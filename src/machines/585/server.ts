import { kept } from '../../machine/server/kept.ts';
import type { ServerSpin } from '../../machine/server/server-spin.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { route, wild } from './wild-respin.ts';

const held = kept('wilds', () => ({ cells: [] as readonly string[] }));

function begin(spin: ServerSpin, wilds: readonly string[]): void {
  held(spin).cells = wilds;
  spin.state.respins = { left: 1, total: 1, route };
}

/** A respin sets nothing off, so neither coins nor scatters land in it. */
function respin(spin: ServerSpin): void {
  const { paying } = spin.rulebook;
  const counting = new Set(spin.find(wild, ...paying));
  for (const cell of spin.cells) if (!counting.has(cell)) spin.set(cell, spin.random.pick(paying)!);
  for (const cell of held(spin).cells) spin.set(cell, wild);
}

export const serverRules: ServerRules = {
  features: {
    wildRespin: {
      always: (spin) => {
        const wilds = spin.gathered(wild, 2);
        if (spin.route === route) respin(spin);
        else if (wilds.length && !spin.state.respins.left) begin(spin, wilds); // a coin grab goes first
      },
      deals: { wildRespin: (spin) => ['P_2_0', 'P_3_1'].forEach((cell) => spin.set(cell, wild)) },
    },
  },
};
