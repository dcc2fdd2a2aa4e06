import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { animals } from './canopy.ts';

const chance = 0.3; // of a whole reel of the series' animal, on each reel of each free spin

export const serverRules: ServerRules = {
  features: {
    coconuts: {
      always: ({ kind, state, grid, random, rulebook }) => {
        const animal = animals.find(({ mode }) => mode === state.freeSpins.mode);
        if (kind !== 'freeSpin' || !animal) return;
        for (const lines of grid)
          if (random.chance(chance) && lines.every((icon) => rulebook.paying.includes(icon))) lines.fill(animal.icon);
      },
    },
  },
};
