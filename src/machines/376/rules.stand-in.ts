import { tellOffered } from '../../machine/kit/offered.stand-in.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { series } from './pantry.ts';

const choose: Deal = (spin) => {
  const mode = spin.choice in series ? spin.choice : 0;
  const [least, most] = series[mode]!.spins;
  spin.winFreeSpins(spin.random.nextInRange(least, most + 1), mode);
};

export const serverRules: ServerRules = {
  features: {
    pantry: {
      tell: tellOffered(
        'pantry',
        series.map(({ spins: [freeSpins, most] }) => ({ freeSpins, most })),
      ),
      routes: { 'miniGame/pantry': choose },
    },
  },
};
