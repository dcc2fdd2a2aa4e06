import { keyOf } from '../../machine/answer.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = {
  features: {
    herd: {
      tell: (spin) => {
        const found = spin.changes.filter(({ by }) => by === 'mysteryIcon');
        if (found.length)
          spin.own['iconsReplacement'] = {
            mysteryReveal: Object.fromEntries(found.map(({ position, toIcon }) => [keyOf(position), toIcon])),
          };
      },
    },
  },
};
