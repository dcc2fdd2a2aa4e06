import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';

export const stickyWildScene = 'slot/popups/StickyWild/scene.object';
const endPopup = (mode: number) => `slot/popups/freespins/win_${mode}.object`;

/** Free spins open a second cave, where the reels run upwards. Wilds hang on in both until the series ends. */
export const m13569 = machine(13569, {
  fields: [
    { reels: 5, rows: 3, during: 'always' },
    { reels: 5, rows: 3, during: 'freeSpin', runs: 'up' },
  ],
  features: {
    freeSpins: freeSpins({ modes: [0, 1, 2], modeByScatters: true, win: endPopup, lose: endPopup }),
    firstBats: {},
    roost: stickyWilds({ scene: stickyWildScene }),
    hoard: machineGame({ name: 'hoard', type: { 8: 'CrystalHoard' } }),
    megaWin: megaWin(),
  },
});
