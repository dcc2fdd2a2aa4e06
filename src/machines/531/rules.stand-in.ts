import { keyOf } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { isPlain, orFreeSpins } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { maxScatters, minScatters } from './extra-free-spins.ts';
import { jaguar, jaguarsForJackpot } from './jaguars.ts';

const scatter = 1;
const chanceOfPack = 1 / 45;
/** How many jaguars come on one line. Four keep the player waiting for the fifth. */
const packs: [number, weight: number][] = [
  [3, 10],
  [4, 6],
  [5, 1],
];
const extraValues: [number, weight: number][] = [
  [1, 6],
  [2, 1],
];

const extra = kept('extra free spins', () => ({ icons: {} as Record<string, number> }));

function prowl(spin: ServerSpin, count: number, line = spin.random.next(3)): void {
  const cells = Array.from({ length: count }, (_, reel) => keyOf({ reel, line }));
  if (cells.every((cell) => isPlain(spin, cell))) for (const cell of cells) spin.set(cell, jaguar);
}

export const serverRules: ServerRules = {
  icons: { [jaguar]: 0.01 },
  features: {
    jackpotIcons: {
      always: (spin) => {
        const { random, deal, grid } = spin;
        if (!spin.turnsReels) return;
        if (!deal && random.chance(chanceOfPack)) prowl(spin, random.weighted(packs));
        if ([0, 1, 2].some((line) => grid.filter((lines) => lines[line] === jaguar).length >= jaguarsForJackpot)) winJackpot(spin, 'grand');
      },
      deals: { jaguars: (spin) => prowl(spin, 5, 1), fourJaguars: (spin) => prowl(spin, 4, 1) },
    },
    extraFreeSpins: {
      always: (spin) => {
        const mine = extra(spin);
        mine.icons = {};
        const found = spin.find(scatter);
        if (spin.kind !== 'freeSpin' || found.length < minScatters || found.length > maxScatters) return;
        mine.icons = Object.fromEntries(found.map((cell) => [cell, spin.random.weighted(extraValues)]));
        spin.winFreeSpins(sum(Object.values(mine.icons)));
      },
      tell: (spin) => {
        const { icons } = extra(spin);
        if (Object.keys(icons).length > 0) spin.own['freeSpinIcons'] = icons;
      },
      deals: { extraFreeSpins: orFreeSpins({ during: ['freeSpin'] }, (spin) => spin.put(scatter, 2)) },
    },
  },
};
