import { inFreeSpin } from '../../machine/answer.ts';
import { freeSpins, lastWin } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickRound } from '../../machine/kit/pick-round.ts';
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
  sounds: { free_spin: 'win-1' },
  features: {
    lastWin,
    freeSpins: freeSpins({ count: 10, counter: 'left', start: false, retrigger: false }),
    vault: pickRound({
      name: 'vault',
      icon: bonus,
      values: [1, 1, 2, 2, 3, 3, 5, 8, 30, 0, 0, 0],
      closed: '40/locker',
      won: '40/gems',
      lost: '40/spider',
    }),
    underWins,
    musicRestore,
    megaWin: megaWin(),
  },
});
