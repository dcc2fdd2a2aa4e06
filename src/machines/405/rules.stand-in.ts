import { orchard } from '../../bonus/games/orchard/stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { fruit } from './machine.ts';

export const serverRules: ServerRules = {
  bonusGames: [orchard],
  features: {
    // Its free spins would take the place of those that run, with all that is frozen or wild there.
    freeSpins: { always: (spin) => spin.kind === 'freeSpin' && spin.atMostTwo(fruit) },
  },
};
