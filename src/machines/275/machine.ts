import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

const bell = 12;

/** A grand hotel whose guests forget half of what they own. */
export const m275 = machine(275, {
  pictures: { [bell]: '275-bell' },
  features: {
    freeSpins: freeSpins({ count: 9 }),
    rooms: machineGame({ name: 'rooms', type: 'HotelRooms', icon: bell }),
    megaWin: megaWin(),
  },
});
