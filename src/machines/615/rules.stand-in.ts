import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { scatterIcon } from './repeat-win.ts';

const chance = 0.03; // of a medal, for each cell
const values = [1, 2, 3, 5] as const; // bets

const rink = kept('rink', () => ({ series: [] as { left: number; bets: number }[], isPromised: false, best: 0 }));

export const serverRules: ServerRules = {
  features: {
    // Listed after the free spins, which have been won by now.
    medalWin: {
      always: (spin) => {
        const mine = rink(spin);
        if (spin.kind === 'spin') mine.series = [];
        if (spin.kind === 'freeSpin') {
          if (mine.series[0]?.left === 0) mine.series.shift();
          const now = (mine.series[0] ??= { left: 1, bets: values[0] });
          now.left--;
          const plain = spin.find(...spin.rulebook.paying);
          for (const [i, cell] of plain.entries())
            if (mine.isPromised ? i % 5 === 0 : spin.random.chance(chance)) spin.set(cell, scatterIcon);
          mine.isPromised = false;
          spin.pay(now.bets * spin.find(scatterIcon).length);
        }
        if (spin.freeSpinsWon)
          mine.series.push({ left: spin.freeSpinsWon, bets: spin.random.weighted(values.map((bets) => [bets, 1 / bets])) });
      },
      tell: (spin) => void (spin.own['repeatWinValues'] = rink(spin).series.map(({ bets }) => Math.round(bets * spin.state.bet))),
      deals: {
        medals: (spin) => {
          spin.put(1, 3);
          rink(spin).isPromised = true;
        },
      },
    },
    bestWin: {
      afterWins: (spin) => {
        const mine = rink(spin);
        mine.best = Math.max(mine.best, spin.won);
      },
      tell: (spin) => void (spin.own['bestWin'] = rink(spin).best),
    },
  },
};
