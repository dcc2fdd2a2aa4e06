import { keyOf } from '../../machine/answer.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';

/** One row of each field gets up to three wilds. The first reel gets none, as wilds never begin a win. */
function pour(spin: ServerSpin): void {
  for (const field of spin.playing) {
    const line = spin.random.next(3);
    const plain = [1, 2, 3, 4].map((reel) => keyOf({ field, reel, line })).filter((cell) => isPlain(spin, cell));
    for (const cell of spin.random.sample(plain, 1 + spin.random.next(3))) spin.change(cell, spin.rulebook.wild, 'randomWild');
  }
}

export const serverRules: ServerRules = {
  features: {
    flasks: {
      always: (spin) => {
        const chance = spin.kind === 'freeSpin' ? 0.5 : spin.kind === 'spin' && !spin.deal ? 0.04 : 0;
        if (spin.random.chance(chance)) pour(spin);
      },
      deals: { randomWilds: pour },
    },
  },
};
