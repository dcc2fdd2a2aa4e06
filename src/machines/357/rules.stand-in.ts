import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = {
  features: {
    fields: {
      tell: (spin) => {
        const { state, rulebook, own } = spin;
        if (state.freeSpins.total) own['gameFieldsIds'] = rulebook.plays('freeSpin', state);
      },
    },
  },
};
