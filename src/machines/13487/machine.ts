import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { feature, machine } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';

/** Its logo greets whoever comes in, whatever they find there. */
const logo = feature({ play: { initGameExited: () => set('explosion', 'show0') } });

export const m13487 = machine(13487, {
  features: { logo, freeSpins: freeSpins({ count: 10 }), fair: machineGame({ name: 'fair', type: 'HighStriker' }), megaWin: megaWin() },
});
