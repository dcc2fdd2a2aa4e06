import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { hasTransitionIcons, lowIcons, scooters } from './transition.ts';

export const serverRules: ServerRules = {
  features: {
    transition: {
      icons: { [scooters[1]!]: 0.008 },
      always: (spin) => {
        if (spin.kind !== 'spin' || spin.freeSpinsWon > 0 || spin.gathered(scooters, 3).length || !hasTransitionIcons(spin.grid)) return;
        for (const cell of spin.find(...scooters)) spin.change(cell, lowIcons[spin.iconAt(cell)]!);
      },
      deals: {
        scooters: ({ grid }) => {
          grid[0]![1] = scooters[0]!;
          grid[1]![1] = scooters[0]!;
          grid[2]![1] = lowIcons[scooters[0]!]!; // the third of a kind
        },
      },
    },
  },
};
