import { keyOf } from '../../machine/answer.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = {
  features: {
    stickyWilds: {
      tell: ({ own, changes }) => {
        const carried = changes.filter(({ by }) => by === 'previousStickyIcons');
        if (carried.length > 0)
          own['features'] = {
            vip_previous_sticky_wilds_replacement: Object.fromEntries(carried.map(({ position, toIcon }) => [keyOf(position), toIcon])),
          };
      },
    },
  },
};
