import { medalsOf } from '../../machine/kit/medals.stand-in.ts';
import { medalNames, type Medal } from '../../machine/kit/medals.ts';
import { meterOf } from '../../machine/kit/meter.stand-in.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { marks, runner } from './relay.ts';

const track = meterOf('relay');
const bets = { bronze: 2, silver: 4, gold: 10 } as const;

const award =
  (medal: Medal): Deal =>
  (spin) => {
    medalsOf(spin)[medal]++;
    spin.pay(bets[medal]);
  };

export const serverRules: ServerRules = {
  features: {
    relay: {
      always: (spin) => {
        if (spin.kind === 'spin') track(spin).level = 0;
      },
      deals: {
        ...Object.fromEntries(medalNames.map((medal) => [medal, award(medal)])),
        relay: (spin) => {
          if (spin.kind === 'spin') return spin.winFreeSpins(4);
          track(spin).level = marks.silver - 1;
          spin.grid[2]![1] = runner;
        },
      },
    },
  },
};
