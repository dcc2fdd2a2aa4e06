import { wonCells } from '../../machine/answer.ts';
import type { Grid } from '../../machine/answer.ts';
import { collapsed } from '../../machine/kit/collapse.stand-in.ts';
import { iconsOf } from '../../machine/machine.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { meteor, meteorParts } from './icon-ids.ts';

const chance = 0.09;

const fallOf = kept('fall', () => ({
  icons: [] as Grid, // on the reels
  burst: [] as readonly string[], // the cells among them that have won
  held: [] as readonly number[], // reels that a meteor has struck
  hasStruck: false, // once a spin
  won: 0,
}));

function strike({ grid, rulebook, random }: ServerSpin): void {
  const reel = 1 + random.next(grid.length - 1);
  if (grid[reel]!.every((icon) => rulebook.paying.includes(icon))) grid[reel]!.fill(meteor);
}

export const serverRules: ServerRules = {
  features: {
    impacts: {
      always: (spin) => {
        const { kind, random, rulebook, fields } = spin;
        if (kind === 'bonus') return;
        const fall = fallOf(spin);
        if (kind !== 'respin') {
          Object.assign(fall, { held: [], hasStruck: false, won: 0 });
          if (!spin.deal && random.chance(chance)) strike(spin);
        } else if (fall.burst.length) {
          const fresh = fall.icons.map((icons) => icons.map(() => random.pick(rulebook.paying)!));
          fields[0] = collapsed(fall.icons, fall.burst, fresh);
        } else {
          for (const reel of fall.held) fields[0]![reel] = [...fall.icons[reel]!];
          spin.atMostTwo(iconsOf(rulebook.machine).scatter);
        }
      },
      afterWins: (spin) => {
        if (spin.kind === 'bonus') return;
        const fall = fallOf(spin);
        const { respins } = spin.state;
        fall.icons = spin.grid.map((icons) => [...icons]);
        fall.burst = [...wonCells(spin)];
        fall.won += spin.won;
        const struck = fall.icons.flatMap((icons, reel) => (icons.every((icon) => icon === meteor) ? reel : []));
        const strikes = !fall.burst.length && !fall.hasStruck && struck.length > 0;
        fall.held = strikes ? struck : [];
        fall.hasStruck ||= strikes;
        if (fall.burst.length || strikes)
          spin.state.respins = { left: 1, total: (spin.kind === 'respin' ? respins.total : 0) + 1, route: 'reSpin' };
        for (const reel of fall.held)
          fall.icons[reel]!.forEach((icon, line) =>
            spin.changes.push({ by: 'previousStickyIcons', position: { field: 0, reel, line }, fromIcon: icon, toIcon: icon }),
          );
      },
      tell: (spin) => {
        const { burst, won } = fallOf(spin);
        Object.assign(spin.own, { collapsingWinAmount: won, isCollapsing: burst.length > 0 });
        spin.fields[0] = spin.fields[0]!.map((icons) => (icons.every((icon) => icon === meteor) ? [...meteorParts] : icons));
      },
      deals: { impact: ({ grid }) => void grid[2]!.fill(meteor) },
    },
  },
};
