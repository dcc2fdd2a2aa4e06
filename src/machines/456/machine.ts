import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { drawn } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { transition } from './transition.ts';

/** Scooters drive off over the piazza, into free spins or only to make room for a win. Some come to the station in time. */
export const m456 = machine(456, {
  strips: [drawn({ weights: { 3: 1, 4: 1, 5: 1, 6: 1 } })],
  features: {
    transition,
    freeSpins: freeSpins({ count: 9 }),
    express: machineGame({ name: 'express', type: { 0: 'NonstopExpress' } }),
    megaWin: megaWin(),
  },
});
