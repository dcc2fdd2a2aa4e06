import { pizzaCards } from '../../bonus/games/pizza-cards/stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { largest, rings, sizeAt } from './rings.ts';

const meal = 2; // so many symbols of its food at once let it grow
const toad = kept('toad', () => ({ level: 0 }));

export const serverRules: ServerRules = {
  bonusGames: [pizzaCards],
  features: {
    toad: {
      always: (spin) => {
        const mine = toad(spin);
        if (spin.kind !== 'freeSpin') return void (mine.level = 0);
        const found = spin.find(...(rings[spin.state.freeSpins.mode]?.icons ?? []));
        if (found.length >= meal && sizeAt(mine.level) < largest) mine.level++;
      },
      afterWins: (spin) => {
        const food: readonly number[] = rings[spin.state.freeSpins.mode]?.icons ?? [];
        if (spin.kind === 'freeSpin') spin.multiplyLines(({ iconId }) => (food.includes(iconId) ? sizeAt(toad(spin).level) : 1));
      },
      tell: (spin) => void (spin.own['characterLevel'] = toad(spin).level),
    },
  },
};
