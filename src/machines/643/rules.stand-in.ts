import { cellOf, gameRoute } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { scatter, strip } from './machine.ts';
import { name } from './scatter-pick.ts';

const route = gameRoute(name);
/** In bets, or free spins. */
const films = [{ freeSpins: 12 }, { freeSpins: 8 }, { bets: 10 }, { bets: 20 }, { bets: 50 }] as const;
const pick = kept('scatter pick', () => ({ choose: 0, order: [0, 1, 2, 3, 4] }));

/** A reel on which the strip shows up is full of one symbol, but for what may set something off. */
function unroll(spin: ServerSpin): void {
  const { random, rulebook, grid } = spin;
  const symbols = grid.map(() => random.pick(rulebook.paying)!);
  const reels = new Set(spin.find(strip).map((cell) => cellOf(cell).reel));
  for (const reel of reels)
    grid[reel] = grid[reel]!.map((icon) => (icon === strip || rulebook.paying.includes(icon) ? symbols[reel]! : icon));
  spin.own['stripSymbols'] = symbols;
}

export const serverRules: ServerRules = {
  features: {
    filmStrips: {
      icons: { [strip]: 0.03 },
      always: (spin) => spin.kind !== 'bonus' && unroll(spin),
      deals: { filmStrips: ({ grid }) => [0, 1, 2].forEach((reel) => (grid[reel]![1] = strip)) },
    },
    scatterPick: {
      always: (spin) => {
        if (spin.state.bonus !== route) return;
        const order = spin.random.shuffle([...films.keys()]);
        const asksForFreeSpins = spin.deal === spin.rulebook.deals['freeSpins'];
        const possible = order.filter((film) => !asksForFreeSpins || 'freeSpins' in films[film]!);
        Object.assign(pick(spin), { order, choose: order.indexOf(spin.random.pick(possible)!) });
      },
      tell: (spin) => {
        if (spin.state.bonus !== route) return;
        const { order, choose } = pick(spin);
        spin.own['choose'] = choose;
        spin.own['scatterFeatures'] = order.map((film) => {
          const prize = films[film]!;
          return 'bets' in prize
            ? { bonus: true, freeSpins: 0, prizes: [{ value: prize.bets * spin.state.bet }] }
            : { bonus: false, freeSpins: prize.freeSpins, prizes: [] };
        });
      },
      deals: { scatterPick: (spin) => spin.put(scatter, 3) },
      routes: {
        [route]: (spin) => {
          const { order, choose } = pick(spin);
          spin.give(films[order[choose]!]!);
        },
      },
    },
  },
};
