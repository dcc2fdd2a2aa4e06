import { freeSpins } from '../../machine/kit/free-spins.ts';
import { medals } from '../../machine/kit/medals.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';

const races = [
  { freeSpins: 15, mode: 0 },
  { freeSpins: 10, mode: 1 },
  { freeSpins: 6, mode: 2 },
];
const multipliers = [1, 2, 3] as const;

/** 1024 ways to a medal. Whoever starts the free spins chooses between a long race and a fast one. */
export const m435 = machine(435, {
  fields: [{ reels: 5, rows: 4 }],
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  features: {
    medals: medals({ wins: { bronze: 2, silver: 6, gold: 15 }, beforeWins: 'features' }),
    freeSpins: freeSpins({ count: 3, modes: [0, 1, 2], multiplier: (mode) => multipliers[mode] ?? 1, chosenIn: 'sprint', start: false }),
    sprint: pickBonus({ name: 'sprint', prizes: races, open: true }),
    megaWin: megaWin(),
  },
});
