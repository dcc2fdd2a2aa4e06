import { tellOffered } from '../../machine/kit/offered.stand-in.ts';
import { iconsOf } from '../../machine/machine.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { sum } from '../../runtime/numbers.ts';
import { m429 } from './machine.ts';
import { minigameIdsSortedByRange, rounds } from './podium.ts';

const { scatter } = iconsOf(m429);
/** The highest step that the player has won. */
const won = kept('podium', () => ({ step: 0 }));
const pool = kept('pool', () => ({ prizePool: 0, multiplier: 0 }));

const tellRounds = tellOffered(
  'podium',
  rounds.map(({ spins, multiplier }) => ({ freeSpins: spins, multiplier })),
);

const select: Deal = (spin) => {
  const mode = spin.choice in rounds && spin.choice <= won(spin).step ? spin.choice : 0;
  spin.winFreeSpins(rounds[mode]!.spins, mode);
};

export const serverRules: ServerRules = {
  features: {
    podium: {
      always: (spin) => {
        const found = spin.kind === 'spin' ? spin.gathered(scatter, 3).length : 0;
        if (found) won(spin).step = Math.min(found, 5) - 3;
      },
      tell: (spin) => {
        if (spin.state.bonus === 'miniGame/podium') spin.own['minigameId'] = minigameIdsSortedByRange[won(spin).step];
        tellRounds(spin);
      },
      routes: { 'miniGame/podium': select },
      deals: Object.fromEntries(rounds.map(({ medal }, step) => [medal, (spin) => spin.put(scatter, 3 + step)])),
    },
    // Listed after the free spins, which have multiplied the lines by then.
    pool: {
      afterWins: (spin) => {
        const mine = pool(spin);
        if (spin.kind === 'spin') mine.prizePool = 0;
        if (spin.kind !== 'freeSpin') return;
        mine.multiplier = rounds[spin.state.freeSpins.mode]?.multiplier ?? 1;
        mine.prizePool += sum(spin.lines.map(({ winAmount }) => winAmount)) / mine.multiplier;
      },
      tell: (spin) => void (spin.own['multipliedWin'] = { ...pool(spin) }),
    },
  },
};
