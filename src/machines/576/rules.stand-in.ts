import { wonCells } from '../../machine/answer.ts';
import type { Grid } from '../../machine/answer.ts';
import { collapsed } from '../../machine/kit/collapse.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { levelAfter, multipliers } from './collapsing.ts';

const crater = kept('crater', () => ({
  icons: [] as Grid, // on the reels
  won: [] as readonly string[], // the cells among them that crumble next
  falls: 0, // since the reels stood
  sureWins: 0, // falls that are to win
}));

export const serverRules: ServerRules = {
  features: {
    collapsing: {
      always: (spin) => {
        const mine = crater(spin);
        const { paying, wild } = spin.rulebook;
        if (spin.kind !== 'respin') return void (mine.falls = 0);
        mine.falls++;
        const fresh = spin.grid.map((icons) => icons.map((icon) => ([wild, ...paying].includes(icon) ? icon : spin.random.pick(paying)!)));
        if (mine.sureWins > 0) {
          for (const icons of fresh.slice(0, 3)) icons.fill(paying[0]!);
          mine.sureWins--;
        }
        spin.fields[0] = collapsed(mine.icons, mine.won, fresh);
      },
      afterWins: (spin) => {
        if (spin.kind === 'bonus') return;
        const mine = crater(spin);
        const { respins } = spin.state;
        mine.icons = spin.grid.map((icons) => [...icons]);
        mine.won = [...wonCells(spin)];
        if (mine.won.length) spin.state.respins = { left: 1, total: (spin.kind === 'respin' ? respins.total : 0) + 1, route: 'reSpin' };
      },
      tell: (spin) => void (spin.own['collapse'] = { falls: crater(spin).falls }),
    },
    multiplier: {
      afterWins: (spin) => spin.kind === 'respin' && spin.multiplyLines(() => multipliers[levelAfter(crater(spin).falls)]!),
      deals: {
        eruption: (spin) => {
          for (const icons of spin.grid.slice(0, 3)) icons[0] = spin.rulebook.paying.at(-1)!;
          crater(spin).sureWins = multipliers.length - 1;
        },
      },
    },
  },
};
