import { wonCells } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { route, wild } from './wild-respin.ts';

const [lanternChance, lanternValues] = [0.08, [0.2, 0.5, 1, 2]] as const; // in bets
const hung = kept('lanterns', () => ({ lanterns: {} as Record<string, number> }));

const held = kept('wilds', () => ({ cells: [] as readonly string[] }));

function begin(spin: ServerSpin, wilds: readonly string[]): void {
  held(spin).cells = wilds;
  spin.state.respins = { left: 1, total: 1, route };
}

/** A respin sets nothing off, so neither coins nor scatters land in it. */
function respin(spin: ServerSpin): void {
  const { paying } = spin.rulebook;
  const counting = new Set(spin.find(wild, ...paying));
  for (const cell of spin.cells) if (!counting.has(cell)) spin.set(cell, spin.random.pick(paying)!);
  for (const cell of held(spin).cells) spin.set(cell, wild);
}

export const serverRules: ServerRules = {
  features: {
    wildRespin: {
      always: (spin) => {
        const wilds = spin.gathered(wild, 2);
        if (spin.route === route) respin(spin);
        else if (wilds.length && !spin.state.respins.left) begin(spin, wilds); // a coin grab goes first
      },
      deals: { wildRespin: (spin) => ['P_2_0', 'P_3_1'].forEach((cell) => spin.set(cell, wild)) },
    },
    duskLanterns: {
      always: (spin) => {
        const cells = spin.kind === 'spin' ? spin.find(...spin.rulebook.paying) : [];
        const chosen = cells.filter((cell) => (spin.deal && cell.endsWith('_0')) || spin.random.chance(lanternChance));
        hung(spin).lanterns = Object.fromEntries(
          chosen.map((cell) => [cell, spin.random.weighted(lanternValues.map((bets) => [bets, 1 / bets]))]),
        );
      },
      afterWins: (spin) => {
        const { lanterns } = hung(spin);
        for (const cell of wonCells(spin)) spin.pay(lanterns[cell] ?? 0);
      },
      tell: (spin) => {
        const coins = Object.entries(hung(spin).lanterns).map(([cell, bets]) => [cell, Math.round(bets * spin.state.bet)]);
        spin.own['watermark'] = Object.fromEntries(coins);
      },
      deals: {
        lanterns: (spin) => {
          for (const reel of [1, 2]) spin.set(`P_${reel}_0`, spin.iconAt('P_0_0'));
        },
      },
    },
  },
};
