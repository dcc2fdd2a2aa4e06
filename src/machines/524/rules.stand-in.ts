import { cellsForWilds } from '../../machine/kit/wilds.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { winsOn } from '../../machine/stand-in/wins.ts';
import { sum } from '../../runtime/numbers.ts';
import { WILD_ICON_IDS } from './strings.ts';

const chance = 0.35; // of spins with a wild
const [wild] = WILD_ICON_IDS as [number];
const promised = new WeakSet<ServerSpin>();
/** What the replaced icons of a spin have won. */
const delayed = new WeakMap<ServerSpin, number>();

const linesOf = ({ grid, playing, state, rulebook }: ServerSpin) =>
  sum(winsOn(grid, playing[0]!, state.bet, rulebook).map(({ winAmount }) => winAmount));

export const serverRules: ServerRules = {
  features: {
    strings: {
      always: (spin) => {
        const { random, deal } = spin;
        if (!spin.turnsReels || !spin.find(...WILD_ICON_IDS).length) return;
        if (!promised.has(spin) && (deal || !random.chance(chance))) return;
        const free = cellsForWilds(spin);
        const before = linesOf(spin);
        for (const cell of random.sample(free, 2 + random.next(4))) spin.change(cell, wild);
        delayed.set(spin, linesOf(spin) - before);
      },
      afterWins: (spin) => {
        const winAmount = delayed.get(spin);
        if (winAmount !== undefined) Object.assign(spin.own, { iconReplaced: { winAmount }, winInfo: { winAmount: spin.won - winAmount } });
      },
      deals: {
        strings: (spin) => {
          promised.add(spin);
          spin.rulebook.deals['win']!(spin);
          spin.grid[3]![1] = wild;
        },
        wildAlone: (spin) => {
          spin.rulebook.deals['win']!(spin);
          spin.grid[3]![1] = wild;
        },
      },
    },
  },
};
