import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickRound } from '../../machine/kit/pick-round.ts';
import { machine } from '../../machine/machine.ts';
import { money } from '../../machine/screen.ts';

/** An afternoon at the theatre. Its free spins turn without a sound, so that only wins and the wait for them are heard. */
export const m12 = machine(12, {
  sounds: { free_spin: false, reels_free_spin: false, free_spin_stop: false },
  features: {
    matinee: pickRound({ icon: 12, closed: '12/mask', won: '12/bouquet', lost: '12/tomato' }),
    freeSpins: freeSpins({ count: 10, format: (win) => money(win).replaceAll(/[,.]/g, 'a') }),
    megaWin: megaWin(),
  },
});
