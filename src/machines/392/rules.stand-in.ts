import { iconsOf } from '../../machine/machine.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { hopping, m392, sitting } from './machine.ts';

/** The kind that was asked for, of the next series. */
const asked = kept('rabbits', (): { mode?: number } => ({}));
const series =
  (mode: number): Deal =>
  (spin) => {
    if (spin.kind !== 'spin') return;
    asked(spin).mode = mode;
    spin.put(iconsOf(m392).scatter, 3);
  };

export const serverRules: ServerRules = {
  features: {
    // Scatters say only that there will be free spins.
    kinds: {
      always: (spin) => {
        if (spin.kind !== 'spin' || !spin.freeSpinsWon) return;
        const mine = asked(spin);
        spin.state.freeSpins.mode = mine.mode ?? (spin.random.chance(0.5) ? hopping : sitting);
        delete mine.mode;
      },
      deals: { sittingRabbits: series(sitting), hoppingRabbits: series(hopping) },
    },
  },
};
