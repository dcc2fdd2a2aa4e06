import { shareFor } from '../../machine/stand-in/reels.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { boxCount, boxIcon } from './boxes.ts';
import { m370 } from './machine.ts';

const coins = [1, 1, 2, 2, 3, 5]; // in bets
const multipliers = [1, 2, 2, 3, 5];

const open: Deal = (spin) => {
  const inBoxes = Array.from({ length: boxCount }, () => ({ bets: spin.random.pick(coins)!, multiplier: spin.random.pick(multipliers)! }));
  const { bets, multiplier } = inBoxes[spin.choice] ?? inBoxes[0]!;
  spin.pay(bets * multiplier);
  spin.own['choose'] = spin.choice;
  spin.own['boxes'] = inBoxes.map(({ bets, multiplier }) => ({ coins: bets * spin.state.bet, multiplier }));
};

export const serverRules: ServerRules = {
  features: {
    boxes: {
      icons: { [boxIcon]: shareFor(3, m370) },
      always: (spin) => {
        const gathered = spin.gathered(boxIcon, 3);
        if (!gathered.length) return;
        spin.mark('MiniGameTrigger', gathered);
        spin.give({ bonus: 'boxes' });
      },
      routes: { 'miniGame/boxes': open },
      deals: { boxes: (spin) => spin.put(boxIcon, 3) },
    },
  },
};
