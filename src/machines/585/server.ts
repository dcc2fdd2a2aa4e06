import type { Draft } from '../../machine/server/draft.ts';
import type { House } from '../../machine/server/rules.ts';
import { route, wild } from './wild-respin.ts';

function begin({ seat }: Draft, wilds: readonly string[]): void {
  seat.kept['wilds'] = wilds;
  seat.respins = { left: 1, total: 1, route };
}

/** A respin sets nothing off, so neither coins nor scatters land in it. */
function respin(draft: Draft): void {
  const paying = Object.keys(draft.book.pays).map(Number);
  const counting = new Set(draft.find(wild, ...paying));
  for (const cell of draft.cells) if (!counting.has(cell)) draft.set(cell, draft.random.pick(paying)!);
  for (const cell of draft.seat.kept['wilds'] as string[]) draft.set(cell, wild);
}

export const house: House = {
  features: {
    wildRespin: {
      always: (draft) => {
        const wilds = draft.gathered(wild, 2);
        if (draft.route === route) respin(draft);
        else if (wilds.length && !draft.seat.respins.left) begin(draft, wilds); // a coin grab goes first
      },
      deals: { wildRespin: (draft) => ['P_2_0', 'P_3_1'].forEach((cell) => draft.set(cell, wild)) },
    },
  },
};
