import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

const key = 12;

/** Nobody lives in the house, and yet there is light behind its windows. */
export const m15 = machine(15, {
  pictures: { [key]: '15-key' },
  features: {
    freeSpins: freeSpins({ count: 10 }),
    windows: machineGame({ name: 'windows', type: 'HauntedWindows', icon: key }),
    megaWin: megaWin(),
  },
});
