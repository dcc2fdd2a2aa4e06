import { cells } from '../../machine/answer.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { pots } from './machine.ts';
import { soup, startAmount, winAmounts } from './repeat-win.ts';

export const serverRules: ServerRules = {
  features: {
    jackpotIcons: {
      deals: {
        twoPots: ({ grid }) => {
          for (const lines of grid.slice(1, 4)) [lines[0], lines[2]] = [pots.minor, pots.major];
        },
      },
    },
    repeatWin: {
      afterWins: (spin) => {
        if (spin.kind === 'freeSpin' && cells(spin, soup).length) spin.trigger('COMBINATION', 'DELAYED_PRIZE_POOL', []);
      },
      // The kit has told the amount as the pool of the progressive.
      tell: ({ states }) => {
        const at = states.findIndex(({ featureType, featureId }) => featureType === 'PROGRESSIVE_FEATURE' && featureId === 0);
        const amount = states[at]?.values['PRIZE_POOL'];
        if (amount) states[at] = { featureType: 'PROGRESSIVE', featureId: 0, values: { [startAmount]: [amount], [winAmounts]: [amount] } };
      },
    },
  },
};
