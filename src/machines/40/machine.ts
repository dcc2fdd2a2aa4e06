import { inFreeSpin } from '../../machine/answer.ts';
import { freeSpins, lastWin } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { musicUnderWins } from '../../machine/kit/sounds.ts';
import { feature, machine } from '../../machine/machine.ts';
import { musicVolume, onReels } from '../../machine/screen.ts';

const [bonus, scatter, wild] = [0, 1, 2];
const plain = [3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

const { duringReelsStart: _, ...underWins } = musicUnderWins;

/** In free spins and auto spin the music comes back when the first reel has gathered speed. */
const musicRestore = feature({
  play: {
    init: () =>
      onReels(
        'ReelAccelerated',
        ({ reel }) =>
          (m) =>
            reel <= 0 && (m.auto || m.spin.next === 'freeSpin' || inFreeSpin(m.spin)) && musicVolume('high'),
      ),
  },
});

/** A vault: three locker doors open it, three scatters start free spins without a word. */
export const m40 = machine(40, {
  icons: { wild, scatter, paying: plain },
  sounds: { free_spins_won: false, free_spin: 'win-1', reels_free_spin: '40/gems-loop' },
  features: {
    lastWin,
    freeSpins: freeSpins({ count: 10, counter: 'left', start: false, retrigger: false }),
    vault: machineGame({ name: 'vault', type: 'SafeRooms', icon: bonus }),
    underWins,
    musicRestore,
    megaWin: megaWin(),
  },
});
