import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { flyIconIds } from './fly-coins.ts';

export const serverRules: ServerRules = {
  features: {
    flyCoins: {
      icons: Object.fromEntries(flyIconIds.map((icon, i) => [icon, 0.014 - 0.006 * i])),
      deals: { flyCoins: ({ grid }) => flyIconIds.forEach((icon, i) => (grid[2 * i + 1]![i] = icon)) },
    },
  },
};
