import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { specialAnticipation } from './special-anticipation.ts';

export const m426 = machine(426, {
  icons: { wild: 1, scatter: 0 },
  winLineOptions: { areAlwaysTogether: true },
  features: { specialAnticipation, freeSpins: freeSpins(), megaWin: megaWin() },
});
