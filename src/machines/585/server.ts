import type { ServerSpin } from '../../machine/server/server-spin.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { route, wild } from './wild-respin.ts';

function begin({ state }: ServerSpin, wilds: readonly string[]): void {
  state.kept['wilds'] = wilds;
  state.respins = { left: 1, total: 1, route };
}

/** A respin sets nothing off, so neither coins nor scatters land in it. */
function respin(spin: ServerSpin): void {
  const paying = Object.keys(spin.rulebook.pays).map(Number);
  const counting = new Set(spin.find(wild, ...paying));
  for (const cell of spin.cells) if (!counting.has(cell)) spin.set(cell, spin.random.pick(paying)!);
  for (const cell of spin.state.kept['wilds'] as string[]) spin.set(cell, wild);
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
