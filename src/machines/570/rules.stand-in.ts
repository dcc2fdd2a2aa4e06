import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = {
  features: {
    fakeReels: {
      always: ({ own, grid, random }) => void (own['externalIconDistances'] = grid.map(() => random.nextInRange(1, 6))),
    },
  },
};
