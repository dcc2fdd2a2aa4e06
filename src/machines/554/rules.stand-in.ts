import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { comet } from './machine.ts';

const chance = 0.04; // for each reel of each spin

const fill = ({ grid, rulebook }: ServerSpin, reel: number) => {
  if (grid[reel]!.every((icon) => rulebook.paying.includes(icon))) grid[reel]!.fill(comet);
};
const twoComets: Deal = (spin) => [0, 1].forEach((reel) => fill(spin, reel));

export const serverRules: ServerRules = {
  features: {
    comets: {
      always: (spin) => {
        if (spin.kind !== 'bonus' && !spin.deal) spin.grid.forEach((_, reel) => spin.random.chance(chance) && fill(spin, reel));
      },
      deals: { comets: twoComets },
    },
  },
};
