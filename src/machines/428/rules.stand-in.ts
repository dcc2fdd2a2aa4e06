import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { size, triggerProgressIcons } from './basket.ts';
import { m428 } from './machine.ts';

const chance = 0.04;
const share = shareFor(3, m428) / (1 + triggerProgressIcons.length);

/** Four to six symbols become one and the same. */
function replace(spin: ServerSpin): void {
  const into = spin.random.pick(spin.rulebook.paying)!;
  const plain = spin.cells.filter((cell) => isPlain(spin, cell) && spin.iconAt(cell) !== into);
  for (const cell of spin.random.sample(plain, 4 + spin.random.next(3))) spin.change(cell, into);
}

export const serverRules: ServerRules = {
  icons: Object.fromEntries([1, ...triggerProgressIcons].map((icon) => [icon, share])),
  features: {
    iconReplacement: {
      always: (spin) => spin.kind !== 'bonus' && !spin.deal && spin.random.chance(chance) && replace(spin),
      deals: { buzzer: replace },
    },
    basket: {
      deals: {
        fullBasket: (spin) => {
          meterOfBet('basket')(spin).level = size - 2;
          triggerProgressIcons.slice(0, 2).forEach((icon, i) => (spin.grid[2 * i]![1] = icon));
        },
      },
    },
  },
};
