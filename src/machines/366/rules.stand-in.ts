import { scattersOf } from '../../machine/machine.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { cash, sheep } from './fast-cash.ts';

const fewest = 3;
const carriedBy = (spin: ServerSpin, cell: string) => cash[sheep.indexOf(spin.iconAt(cell))]!;

/** Nobody opens the gate for an empty meadow: with three scatters some sheep always come. */
function herd(spin: ServerSpin): void {
  const { random, rulebook } = spin;
  const opens = spin.gathered(scattersOf(rulebook.machine)[0]!, 3).length > 0;
  const missing = opens ? Math.max(0, fewest - spin.find(...sheep).length) : 0;
  for (const cell of random.sample(spin.find(...rulebook.paying), missing)) spin.set(cell, random.pick(sheep)!);
  const cells = spin.find(...sheep);
  spin.values = cells.map((position) => ({ position, type: 'coinMultiplier', value: carriedBy(spin, position) }));
  if (opens) spin.pay(sum(cells.map((cell) => carriedBy(spin, cell))));
}

export const serverRules: ServerRules = {
  features: {
    fastCash: {
      icons: Object.fromEntries(sheep.map((icon, offset) => [icon, 0.016 / (1 + offset)])),
      always: (spin) => spin.kind !== 'bonus' && herd(spin),
      deals: {
        fastCash: (spin) => {
          spin.put(scattersOf(spin.rulebook.machine)[0]!, 3);
          sheep.forEach((icon, i) =>
            spin
              .find(...spin.rulebook.paying)
              .slice(3 * i, 3 * i + 1)
              .forEach((cell) => spin.set(cell, icon)),
          );
        },
      },
    },
  },
};
