import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { trick } from './anticipation.ts';
import { prizes } from './hat.ts';
import { m481 } from './machine.ts';

const needed = 3;

export const serverRules: ServerRules = {
  features: {
    hat: {
      icons: { [trick]: shareFor(needed, m481) },
      always: (spin) => {
        if (spin.state.bonus) spin.atMostTwo(trick); // carrots have won the hats already
        const found = spin.gathered(trick, needed);
        if (!found.length) return;
        spin.mark('MiniGameTrigger', found);
        spin.give({ bonus: 'hat' });
      },
      deals: { hat: (spin) => spin.put(trick, needed) },
      routes: { 'miniGame/hat': (spin) => spin.pay(spin.random.weighted(prizes.map((bets) => [bets, 1 / bets]))) },
    },
  },
};
